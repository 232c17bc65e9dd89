import * as v from 'valibot';
import { requestFor } from '../../core/act';
import { readAnswer, time } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { hosts } from '../../core/build';
import { areDifferent, id, outcomeOf, words } from './contract';
import type { CodeRequestKind } from './useCodeRequest';

const contract = 'VURO_REFERRALS_1';
const failure = 'REFERRAL_RESPONSE_INVALID';

const code = v.pipe(v.string(), v.regex(/^VURO-[\dA-F]{12}$/));
/** The same in every build, wherever it finds its backend: friends open it in a browser. */
export const referralLink = (code: string) => `https://${hosts.api}/r/${code}`;

const program = v.object({
  id,
  title: words(120),
  description: words(500),
  eligibility_text: words(20_000),
  reward_terms: words(20_000),
  terms_version: words(80),
  starts_at: time,
  ends_at: time,
});
export type ReferralProgram = v.InferOutput<typeof program>;

const participation = v.pipe(
  v.object({
    eligible: v.boolean(),
    code: v.nullable(code),
    /** The terms under which the code was given out. */
    code_terms_version: v.nullable(words(80)),
    issued_at: v.nullable(time),
  }),
  v.check(
    ({ code, code_terms_version, issued_at }) =>
      new Set([code, code_terms_version, issued_at].map((part) => part === null)).size === 1,
  ),
);

const reward = v.object({
  id,
  label: words(140),
  amount_cents: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(2147483647)),
  currency: v.literal('ZAR'),
  recorded_at: time,
});
export type ReferralReward = v.InferOutput<typeof reward>;

const schema = (owner: string) =>
  v.pipe(
    v.looseObject({
      ok: v.literal(true),
      contract: v.literal(contract),
      user_id: v.literal(owner),
      server_time: time,
      feature_enabled: v.boolean(),
      setup_available: v.boolean(),
      issuance_available: v.boolean(),
      sharing_available: v.boolean(),
      history_available: v.boolean(),
      // The page says that sharing earns nothing yet.
      reward_qualification_integrated: v.literal(false),
      reward_crediting_integrated: v.literal(false),
      program: v.nullable(program),
      participation: v.nullable(participation),
      link: v.nullable(v.string()),
      pending_rewards: v.array(reward),
      earned_rewards: v.array(reward),
    }),
    v.check((answer) => isConsistent(answer)),
    v.transform((answer) => ({
      featureEnabled: answer.feature_enabled,
      /** There are referrals for this rider at all. */
      setupAvailable: answer.setup_available,
      issuanceAvailable: answer.issuance_available,
      sharingAvailable: answer.sharing_available,
      historyAvailable: answer.history_available,
      program: answer.program,
      participation: answer.participation,
      link: answer.link,
      pending: answer.pending_rewards,
      earned: answer.earned_rewards,
    })),
  );
export type Referrals = v.InferOutput<ReturnType<typeof schema>>;

type Envelope = {
  server_time: string;
  feature_enabled: boolean;
  setup_available: boolean;
  issuance_available: boolean;
  sharing_available: boolean;
  history_available: boolean;
  program: ReferralProgram | null;
  participation: v.InferOutput<typeof participation> | null;
  link: string | null;
  pending_rewards: ReferralReward[];
  earned_rewards: ReferralReward[];
};

/** Nobody may share a code, or be promised anything, on the strength of an answer that contradicts itself. */
function isConsistent(answer: Envelope): boolean {
  const { program, participation, link, issuance_available: issues, sharing_available: shares } = answer;
  const now = Date.parse(answer.server_time);
  const rewards = [...answer.pending_rewards, ...answer.earned_rewards];
  const runs = program && Date.parse(program.starts_at) <= now && Date.parse(program.ends_at) > now;
  const shared = participation?.code;
  return (
    (program === null ? participation === null : Boolean(runs && participation)) &&
    (answer.feature_enabled || !(issues || shares)) &&
    (answer.setup_available || !(issues || shares || answer.history_available || program)) &&
    (!issues || participation?.eligible === true) &&
    (shares
      ? issues &&
        Boolean(shared) &&
        participation?.code_terms_version === program?.terms_version &&
        link === referralLink(shared ?? '')
      : link === null) &&
    (answer.history_available || rewards.length === 0) &&
    rewards.length <= 100 &&
    areDifferent(rewards)
  );
}

export const readReferrals = async (api: ApiClient, owner: string): Promise<Referrals> =>
  readAnswer(schema(owner), await requestFor(api, owner, '/v1/me/referrals'), () => new ApiError(failure));

const command = v.strictObject({
  owner: v.string(),
  requestId: id,
  programId: id,
  termsVersion: words(80),
});
export type ReferralCommand = v.InferOutput<typeof command>;

const outcomes = {
  ISSUED: 'Your referral code is ready.',
  NOT_AVAILABLE: 'This referral programme is not available right now.',
  INELIGIBLE: 'This programme is not available for your account.',
  TERMS_CHANGED: 'The programme terms changed. Review the latest terms before requesting your code again.',
};
const statuses = Object.keys(outcomes) as (keyof typeof outcomes)[];

export const referralCodeRequest: CodeRequestKind<ReferralCommand, { status: keyof typeof outcomes }> = {
  name: 'referrals',
  contract,
  paths: { send: '/v1/me/referrals/code', lookUp: '/v1/me/referrals/requests' },
  failure,
  change: command,
  body: ({ programId, termsVersion }) => ({ program_id: programId, terms_version: termsVersion }),
  result: (asked) =>
    v.pipe(
      v.looseObject({
        ...outcomeOf(contract, asked),
        program_id: v.literal(asked.programId),
        terms_version: v.literal(asked.termsVersion),
        status: v.picklist(statuses),
        code: v.nullable(code),
      }),
      v.check(({ status, code }) => (status === 'ISSUED') === (code !== null)),
    ),
  success: 'ISSUED',
  outcome: ({ status }) => outcomes[status],
  texts: {
    save: 'Couldn’t save this request safely. No code request was sent.',
    send: 'Your code request is not confirmed. Check its status before requesting another code.',
    check:
      'Couldn’t check your code request. Your saved request is kept. Try Check status again when connected.',
    missing: 'This request is not confirmed. Retry the saved request to use the same reference.',
    clear: 'Your result is confirmed, but the saved request could not be cleared. Tap Finish.',
    unreadable:
      'Your saved code request could not be read. Reopen Referral Bonuses to retry. If this continues, contact support before requesting another code.',
    open: 'Your code request is not confirmed yet. Check its status before requesting another code.',
    done: 'Your request result is confirmed. Finish to clear the saved request.',
  },
  ways: {
    check: { title: 'Check status', label: 'Check referral request status' },
    finish: { title: 'Finish', label: 'Finish referral request' },
    retry: { title: 'Retry saved request', label: 'Retry saved referral request' },
  },
};
