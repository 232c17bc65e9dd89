import * as v from 'valibot';
import { areUnique, named, revision, uuid } from '../../core/answers';
import { localStore } from '../../core/localStore';
import { type CommandStore, commandStore } from '../../core/sending/command';

/** What a profile may allow its rider. */
export const profilePermissionLabels = {
  BOOK_NOW: 'Book immediate rides for yourself',
  SCHEDULE: 'Schedule rides for yourself',
  OWN_TRIPS: 'View trips booked with this profile',
  OWN_RECEIPTS: 'View receipts for this profile',
} as const;
type Permission = keyof typeof profilePermissionLabels;
const allPermissions = Object.keys(profilePermissionLabels) as Permission[];

const permissions = v.pipe(v.array(v.picklist(allPermissions)), v.check(areUnique));
const profileId = named(160);
const profileSchema = v.variant('kind', [
  v.object({
    kind: v.literal('PERSONAL'),
    id: v.literal('PERSONAL'),
    name: v.literal('Personal'),
    state: v.literal('ACTIVE'),
    permissions,
  }),
  v.object({
    kind: v.literal('BUSINESS'),
    id: v.pipe(
      profileId,
      v.check((id) => id !== 'PERSONAL'),
    ),
    name: named(160),
    state: v.picklist(['ACTIVE', 'UNAVAILABLE']),
    permissions,
  }),
]);
/** Who can pay for new rides: the rider, or a business that the rider travels for. */
export type RideProfile = v.InferOutput<typeof profileSchema>;

/** Only such a profile can pay. */
export const profileBookable = ({ state, permissions: may }: RideProfile): boolean =>
  state === 'ACTIVE' && (may.includes('BOOK_NOW') || may.includes('SCHEDULE'));

const snapshotSchema = v.pipe(
  v.object({
    owner: v.string(),
    revision,
    /** False while the rider can't choose a business. */
    connected: v.boolean(),
    /** The profile that pays now. */
    selectedId: v.string(),
    profiles: v.pipe(
      v.array(profileSchema),
      v.check((profiles) => areUnique(profiles.map(({ id }) => id))),
      v.check((profiles) => profiles.some(({ kind }) => kind === 'PERSONAL')),
    ),
  }),
  v.check(({ profiles, selectedId }) => canPay(profiles, selectedId)),
  v.check(({ connected, selectedId }) => connected || selectedId === 'PERSONAL'),
);
/** The rider's profiles at one moment. */
export type ProfileSnapshot = v.InferOutput<typeof snapshotSchema>;

function canPay(profiles: readonly RideProfile[], id: string) {
  return profiles.some((profile) => profile.id === id && profileBookable(profile));
}

export const validProfileSnapshot = (value: unknown, owner: string): value is ProfileSnapshot =>
  v.is(snapshotSchema, value) && value.owner === owner;

/** Where no service keeps business profiles, riders pay for themselves. */
export const personalProfileSnapshot = (owner: string): ProfileSnapshot => ({
  owner,
  revision: 0,
  connected: false,
  selectedId: 'PERSONAL',
  profiles: [
    { kind: 'PERSONAL', id: 'PERSONAL', name: 'Personal', state: 'ACTIVE', permissions: [...allPermissions] },
  ],
});

export const currentRideProfile = ({ profiles, selectedId }: ProfileSnapshot) =>
  profiles.find(({ id }) => id === selectedId) as RideProfile;

const switchSchema = v.object({
  owner: v.string(),
  requestId: uuid,
  /** The version of the profiles among which the rider chose. */
  expectedRevision: revision,
  profileId,
});
/** One change of the profile that pays, as the rider confirmed it. */
export type ProfileSwitch = v.InferOutput<typeof switchSchema>;

/** Whether a change fits the profiles that are shown now, and would change anything. */
export const canSwitchProfile = (snapshot: ProfileSnapshot, asked: ProfileSwitch): boolean =>
  snapshot.connected &&
  snapshot.owner === asked.owner &&
  snapshot.revision === asked.expectedRevision &&
  snapshot.selectedId !== asked.profileId &&
  canPay(snapshot.profiles, asked.profileId);

const resultSchema = v.object({
  ...switchSchema.entries,
  status: v.picklist(['PENDING', 'APPLIED', 'REJECTED']),
  /** The profiles as the change left them, even if another one followed. */
  snapshot: snapshotSchema,
});
export type ProfileSwitchResult = v.InferOutput<typeof resultSchema>;

/** Whether an answer belongs to the change, and its profiles bear out what it says. */
export function matchingProfileSwitch(answer: unknown, asked: ProfileSwitch): answer is ProfileSwitchResult {
  if (!v.is(resultSchema, answer)) return false;
  const { status, snapshot } = answer;
  const isSame = (['owner', 'requestId', 'expectedRevision', 'profileId'] as const).every(
    (field) => answer[field] === asked[field],
  );
  const rise = snapshot.revision - asked.expectedRevision;
  if (!isSame || snapshot.owner !== asked.owner || !snapshot.connected || rise < 0) return false;
  const pays = snapshot.selectedId === asked.profileId;
  return { PENDING: true, APPLIED: pays && rise > 0, REJECTED: !pays }[status];
}

/** The way to the service that keeps the profiles. */
export type ProfilePort = {
  read(): Promise<ProfileSnapshot>;
  /** Called once for each change, after it was saved. */
  choose(asked: ProfileSwitch): Promise<ProfileSwitchResult>;
  /**
   * Null while there is nothing to report. A change that never arrived must be REJECTED in the end: until then the
   * rider can start no other.
   */
  status(asked: ProfileSwitch): Promise<ProfileSwitchResult | null>;
};

/** The one change that a rider may have under way. */
export function rideProfileStore(owner: string, store = localStore): CommandStore<ProfileSwitch> {
  const refusal = 'Invalid profile request';
  return commandStore(
    `vuro.rider.profile.${owner}.pending.v1`,
    v.pipe(
      switchSchema,
      v.check((asked) => asked.owner === owner),
    ),
    { unreadable: refusal, invalid: refusal },
    store,
  );
}
