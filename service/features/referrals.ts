import { randomBytes } from 'node:crypto';
import { object, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { carryOut, outcomeOf } from '../core/commands.ts';
import { read } from '../core/read.ts';
import { table } from '../core/store.ts';
import { forRiders } from '../sessions.ts';
import type { User } from '../world.ts';

const contract = 'VURO_REFERRALS_1';
/** Where friends open a link: the address of the real backend, whatever this service's own is. */
const site = 'https://api.vuro.example';

const Asked = object({ program_id: string(), terms_version: string() });

type Own = { code: string; code_terms_version: string; issued_at: string };
/** Each rider's code. Nobody who comes by one is counted yet. */
const codes = table<Own>('rider referral codes');

const program = {
  id: '2a5c9f0e-7b1d-4f6a-9c3e-8d4b6a1f0c52',
  title: 'Bring a friend',
  description: 'Give your code to friends who don’t ride with VURO yet.',
  eligibility_text: 'Everyone with a rider account can get one code. It is for people who are new to VURO.',
  reward_terms:
    'What a friend’s first ride earns you will be announced here before it counts. Until then, nothing is earned.',
  terms_version: '2027-01',
  starts_at: '2026-12-01T00:00:00.000Z',
};

export const routes = [
  forRiders('GET', '/v1/me/referrals', ({ user }) => {
    const own = codes.get(user.id);
    const year = new Date(now()).getUTCFullYear();
    return {
      contract,
      user_id: user.id,
      server_time: timestamp(),
      feature_enabled: true,
      setup_available: true,
      issuance_available: true,
      sharing_available: own !== undefined,
      history_available: true,
      reward_qualification_integrated: false,
      reward_crediting_integrated: false,
      program: { ...program, ends_at: timestamp(Date.UTC(year + 1, 0, 31)) },
      participation: {
        eligible: true,
        code: null,
        code_terms_version: null,
        issued_at: null,
        ...own,
      },
      link: own ? `${site}/r/${own.code}` : null,
      pending_rewards: [],
      earned_rewards: [],
    };
  }),
  forRiders('POST', '/v1/me/referrals/code', ({ user, json }) => {
    const asked = read(Asked, json);
    return carryOut(user, contract, json, () => ({ ...asked, ...issue(user, asked) }));
  }),
  forRiders('GET', '/v1/me/referrals/requests/:id', ({ user, params }) =>
    outcomeOf(user, contract, params.id),
  ),
];

function issue(user: User, { program_id, terms_version }: { program_id: string; terms_version: string }) {
  if (program_id !== program.id) return { status: 'NOT_AVAILABLE', code: null };
  if (terms_version !== program.terms_version) return { status: 'TERMS_CHANGED', code: null };
  const { code } = codes.of(user.id, () => ({
    code: `VURO-${randomBytes(6).toString('hex').toUpperCase()}`,
    code_terms_version: terms_version,
    issued_at: timestamp(),
  }));
  return { status: 'ISSUED', code };
}
