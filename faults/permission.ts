import { randomUUID } from 'node:crypto';
import { changeConsent } from '../service/family/consentCalls.ts';
import { agreeToAll, showApproval } from '../service/family/consents.ts';
import { ownFamily } from '../service/family/families.ts';
import { makeFamily } from '../service/family/locals.ts';
import type { User } from '../service/world.ts';
import { fareConsent } from '../src/rider/family/payments/approvalConsents.ts';
import { approvalIntent } from '../src/rider/family/payments/approvals.ts';
import { fareIntents } from '../src/rider/family/payments/farePermission.ts';
import { useStanding } from '../src/rider/family/payments/useStanding.ts';
import { openPage } from './page.ts';
import type { Running } from './phone.ts';
import { settle } from './time.ts';

/**
 * What the owner of a family asked for about its fares, and what the app said became of it. "unsaid": it ended before it
 * could, and the page shows how things are.
 */
export type Permission = { owner: User; told: 'nothing' | 'done' | 'refused' | 'unsaid' };

/** How often each owner changed it on their other phone. */
const elsewhere = new Map<string, number>();

export function foundFamily(owner: User) {
  elsewhere.set(owner.id, 0);
  owner.emailVerified = true;
  agreeToAll(makeFamily(owner, 'Mokoena', [], 0));
}

const fareOf = (owner: User) => {
  const familyId = ownFamily(owner)?.id ?? '';
  const { approval_status: state, owner_details } = showApproval(owner, familyId, 'fare');
  return { familyId, state, details: owner_details };
};

export function changeElsewhere(owner: User) {
  const { familyId, state, details } = fareOf(owner);
  const gives = state !== 'APPROVED';
  const intent =
    details &&
    (gives
      ? approvalIntent(fareIntents, details as Parameters<typeof approvalIntent>[1])
      : fareIntents.take(details.revision));
  const asked = { request_id: randomUUID(), family_id: familyId, acknowledged: true, intent };
  const { status } = changeConsent(owner, 'fare', { ...asked, action: gives ? 'APPROVE' : 'REVOKE' });
  if (status !== 'APPROVED' && status !== 'REVOKED') throw new Error(`The other phone got ${status}.`);
  elsewhere.set(owner.id, (elsewhere.get(owner.id) ?? 0) + 1);
}

/** The page on which the owner lets reserved money pay for fares, and takes that back. */
export function openPermission({ api, store, isRunning }: Running, owner: User, asked: Permission[]) {
  const { familyId } = fareOf(owner);
  const openStanding = () => useStanding(fareConsent, { api, familyId, blocked: false, store, onAnew() {} });
  let page: ReturnType<typeof openStanding> | undefined;
  const close = openPage(() => {
    page = openStanding();
    return null;
  });
  const isAtRest = () => page?.free === true && page.state === 'ready';

  function look() {
    if (!page || !isRunning()) return;
    const { notice, error } = page.change;
    if (error === fareConsent.texts.changed && !elsewhere.get(owner.id))
      throw new Error('The owner’s own change was told as somebody else’s.');
    const open = asked.find((each) => each.owner === owner && each.told === 'nothing');
    if (open && isAtRest()) open.told = notice ? 'done' : error ? 'refused' : 'unsaid';
  }
  return {
    close,
    look,
    isWaiting: () => !isAtRest(),
    async change() {
      await settle();
      look();
      const action = page?.can('REVOKE') ? 'REVOKE' : 'APPROVE';
      const wish = page?.data && page.can(action) && fareConsent.wish(action, page.data);
      if (!wish) return;
      asked.push({ owner, told: 'nothing' });
      page?.ask(wish);
    },
    /** What the page offers to those who wait. */
    async goOn() {
      if (!page) return;
      const { change, canRetry } = page;
      if (change.blocked) await change.restore();
      else if (change.confirmed) await change.finish();
      else if (change.notFound && canRetry) await change.retry();
      else if (change.pending) await change.check();
      else page.onRefresh();
    },
  };
}

/** Each change that was told of was made once, and none that was refused. */
export function faultsOfPermissions(owners: readonly User[], asked: readonly Permission[]): string[] {
  return owners.flatMap((owner) => {
    const own = asked.filter((each) => each.owner === owner);
    const count = (...told: Permission['told'][]) => own.filter((each) => told.includes(each.told)).length;
    // Everything was agreed to once before.
    const made = (fareOf(owner).details?.revision ?? 0) - (elsewhere.get(owner.id) ?? 0) - 1;
    return [
      ...(made < count('done') ? ['a permission was told of that never came to be'] : []),
      ...(made > count('done', 'unsaid', 'nothing')
        ? ['a permission changed twice, or although it was refused']
        : []),
    ];
  });
}
