/*
 * Builds one fixed picture of the monitor for each state worth looking at, from sample data and
 * without a service or timers behind it. The function page starts from an owner's list in good
 * order, and each look overrides only what makes it different. All of them go through MonitorView,
 * so they also show which page it picks for a given hub.
 */
import type { Looks } from '../../../ui/look/Stage';
import { changeTexts } from '../changeTexts';
import type { Hold } from '../hold';
import { noChange } from '../sampleChange';
import type { FamilyChange } from '../useFamilyChange';
import { MonitorView } from './MonitorView';
import type { FamilyMonitor } from './monitor';
import { monitorAnswer, ownRide, ride } from './sampleMonitor';
import type { Monitor } from './useMonitor';

const act = () => undefined;
const nothing = async () => null;
const texts = changeTexts.sharing;
/**
 * An infinite leaseUntil lies after every reading of the clock, so this lease never runs out while
 * a look is open. The second trip gets a job_id of its own because the list uses it as the React
 * key.
 */
const owners: FamilyMonitor = {
  familyLabel: 'Mokoena family',
  role: 'OWNER',
  sharingEnabled: true,
  serverTime: monitorAnswer.server_time,
  askedAt: Number.POSITIVE_INFINITY,
  leaseUntil: Number.POSITIVE_INFINITY,
  offset: 0,
  nextOffset: null,
  totalCount: 2,
  trips: [ride, { ...ownRide, job_id: 'b', status: 'SEARCHING', location: null, can_share: false }],
};
/**
 * A member's answer holds only their own ride, so the count drops to 1 with it.
 */
const members: FamilyMonitor = { ...owners, role: 'MEMBER', totalCount: 1, trips: [ownRide] };

/**
 * Without overrides there is no trip. A look that sets only the detail page therefore shows the
 * ride as gone.
 */
function page(change: Partial<Monitor> = {}, saved: Partial<FamilyChange> = {}, blocked: Hold = false) {
  // The change is set after the overrides are spread, so one passed in the first argument would be
  // lost. Its notices, errors and pending request belong in the second.
  const hub: Monitor = {
    monitor: owners,
    state: 'ready',
    hide: act,
    turn: nothing,
    refresh: nothing,
    onRefresh: nothing,
    canRetry: true,
    free: true,
    page: { type: 'list' },
    below: undefined,
    trip: undefined,
    agreed: false,
    canConfirm: false,
    onOpen: act,
    onReview: act,
    onAgree: act,
    onPrevious: () => true,
    onConfirm: act,
    ...change,
    change: { ...noChange(texts), ...saved },
  };
  return <MonitorView {...hub} membershipBlocked={blocked} onActivity={act} onClose={act} />;
}
const detail = { type: 'detail', jobId: ride.job_id } as const;
/**
 * Asked at revision 0. Together with the shared trip below, which is at revision 1, it gives
 * "grant too late", where the question no longer fits the ride.
 */
const grant = { type: 'grant', jobId: ride.job_id, revision: 0 } as const;
const shared = { ...ownRide, permission: 'ACTIVE', revision: 1, can_stop: true } as const;

/**
 * "many rides" is at offset 0 of 30 with 25 as the next offset, so only the button for the next
 * rides can be pressed. With satisfies, the looks are checked against the type and keep their
 * exact names.
 */
export default {
  owner: page({}, { notice: texts.confirmed }),
  'owner of none': page({ monitor: { ...owners, trips: [], totalCount: 0 } }),
  'many rides': page({ monitor: { ...owners, totalCount: 30, nextOffset: 25 } }),
  member: page({ monitor: members }),
  loading: page({ monitor: null, state: 'loading' }),
  'out of reach': page({ monitor: null, state: 'error' }),
  unavailable: page({ monitor: null, state: 'unavailable' }),
  'sharing paused': page({ monitor: { ...members, sharingEnabled: false } }, {}, 'change'),
  'shared ride': page({ page: detail, trip: ride }),
  'own ride': page({ page: detail, trip: ownRide, monitor: members }),
  'own shared ride': page({
    ...{ page: detail, monitor: members },
    trip: { ...shared, expires_at: ride.expires_at },
  }),
  'ride gone': page({ page: detail }),
  grant: page({ page: grant, trip: ownRide, monitor: members, agreed: true, canConfirm: true }),
  'grant too late': page({ page: grant, trip: shared, monitor: members }),
  revoke: page({ page: { ...grant, type: 'revoke' }, trip: ownRide, monitor: members, canConfirm: true }),
  unconfirmed: page(
    { monitor: members },
    { pending: { owner: 'u1', requestId: ride.job_id }, error: texts.unconfirmed },
  ),
} satisfies Looks;
