/*
 * Runs the profile pages: it reads the list through the port, keeps the page, the choice and the
 * error, and sends one change at a time through useCommand. `load` checks each list it reads,
 * tells the host and then drops a choice that can no longer pay. A confirmed change goes out
 * through `change.run`; its answers arrive in `accepted`, and `cleared` ends it with a fresh read.
 * The flags for the view are derived on each render, and they stay off until a saved change has
 * been looked for.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { CommandStore, Stage } from '../../core/sending/command';
import { sentOnce } from '../../core/sending/sentOnce';
import { useCommand } from '../../core/sending/useCommand';
import { useForeground } from '../../core/useForeground';
import { type ReadState, useReading } from '../../core/useReading';
import { randomUUID } from '../../platform/crypto';
import {
  canSwitchProfile,
  matchingProfileSwitch,
  type ProfilePort,
  type ProfileSnapshot,
  type ProfileSwitch,
  type ProfileSwitchResult,
  personalProfileSnapshot,
  profileBookable,
  rideProfileStore,
  validProfileSnapshot,
} from './rideProfile';
import type { RideProfilesPage, RideProfilesProps } from './rideProfilesProps';

/**
 * Without a `port` the state is 'unavailable', Personal pays and nothing can be chosen.
 */
export type RideProfilesHost = {
  owner: string;
  visible: boolean;
  /** The page on which it opens. */
  entry: RideProfilesPage;
  onClose: () => void;
  /** Hears of the profiles whenever they were read or changed. */
  onSnapshot?: (snapshot: ProfileSnapshot) => void;
  onState?: (state: ReadState) => void;
  port?: ProfilePort;
  store?: CommandStore<ProfileSwitch>;
  /** Names the way back to where it was opened. */
  returnLabel?: string;
};

/**
 * Serves both sending and checking: after either fails, the service may have taken the change, so
 * the rider must ask again instead of choosing anew.
 */
const unconfirmed =
  'Couldn’t confirm the profile change. Keep this request and check its status before choosing again.';
const failures: Readonly<Record<Stage, string>> = {
  restore: 'Your saved profile request could not be read. Reopen Wallet before changing profiles.',
  save: 'Couldn’t save the request safely. No profile change was sent.',
  send: unconfirmed,
  check: unconfirmed,
  clear: 'Couldn’t clear the saved profile result. Keep this request and try again.',
};

/** Any id will do to ask whether a change would be allowed. */
const noRequest = '00000000-0000-4000-8000-000000000000';

/** The choice of the profile that pays, and the one change under way, which outlives the page and the app. */
export function useRideProfiles({
  owner,
  visible,
  entry,
  port,
  ...host
}: RideProfilesHost): RideProfilesProps {
  const { onClose, onSnapshot, returnLabel = 'Back to Wallet' } = host;
  // Starts with the personal profile alone, so there is a list to draw from the first render. The
  // state tells whether it is provisional.
  const profiles = useReading(personalProfileSnapshot(owner), port ? 'loading' : 'unavailable');
  const [opened, setOpened] = useState<RideProfilesPage | null>(null);
  const [page, setPage] = useState(entry);
  /** Back from the page about new businesses leads where it was opened. */
  const [signupFrom, setSignupFrom] = useState<'host' | 'business'>('host');
  const [choice, setChoice] = useState('');
  const [error, setError] = useState('');
  // Changed in place, without a new render. It holds the requests whose outcome the host has
  // already heard.
  const [reported] = useState(() => new Set<string>());

  const opens = visible ? entry : null;
  // Sets state while rendering, so React starts over before children are drawn with the old page.
  // The next pass finds both values equal and stops. A new `entry` while visible also starts from
  // that page.
  if (opens !== opened) {
    setOpened(opens);
    if (opens) setPage(opens);
    setSignupFrom('host');
  }

  const change = useCommand<ProfileSwitch, ProfileSwitchResult>({
    owner,
    ...sentOnce(
      host.store ?? rideProfileStore(owner),
      matchingProfileSwitch,
      port && {
        send: (asked) => port.choose(asked),
        status: (asked) => port.status(asked),
        read: () => port.read(),
      },
    ),
    // A settled answer is held so that the rider sees the result before it is cleared. Only
    // PENDING leaves the request open.
    verdict: ({ status }) => (status === 'PENDING' ? 'open' : 'hold'),
    accepted({ status, snapshot, requestId }, via) {
      setError('');
      if (status === 'PENDING') return;
      profiles.put(snapshot);
      // A check can bring the same answer again, and the host should not hear an old snapshot
      // twice.
      if (!reported.has(requestId)) onSnapshot?.(snapshot);
      reported.add(requestId);
      // The answer tells how things stood when the change was made. Another phone may have changed them since.
      if (via === 'check') void load();
    },
    // An applied change closes the pages. A rejected one leads back to the list with nothing
    // picked.
    cleared({ status }) {
      setChoice('');
      setError('');
      if (status === 'APPLIED') onClose();
      else setPage('business');
      // What was confirmed may have been changed again since, on another phone.
      void load();
    },
    missing: () => setError('This profile change is not confirmed yet. Keep the request and check again.'),
    // A failed restore sets no text here, because `change.blocked` brings up its message below.
    failed: (stage) => setError(stage === 'restore' ? '' : failures[stage]),
  });
  const { pending, busy, result } = change;

  async function load() {
    if (!port) return profiles.put(profiles.get().data, 'unavailable');
    // Taken before the read replaces it, to compare the revisions afterwards.
    const before = profiles.get().data;
    const next = await profiles.read(async () => {
      const answer = await port.read();
      // Thrown inside the read, so that an invalid list counts as a failed read and is not taken
      // over.
      if (!validProfileSnapshot(answer, owner)) throw new Error('Invalid ride profiles');
      return answer;
    });
    if (!next) return;
    onSnapshot?.(next);
    // Asked afresh after the await, as the `pending` of this render may be out of date. While a
    // change is under way, its choice and message stay untouched.
    if (change.get().pending) return;
    const isOffered = (id: string) => next.profiles.some((each) => each.id === id && profileBookable(each));
    setChoice((id) => (isOffered(id) ? id : ''));
    // The first answer is no news, since the placeholder is not connected: going from 0 to 4
    // passes silently. Going from 4 to 5 shows the notice and takes a rider on the review page
    // back to the list.
    const isNews = before.connected && before.revision !== next.revision;
    setError(isNews ? 'Profile information was refreshed. Review your choice before confirming.' : '');
    if (isNews) setPage((now) => (now === 'review' ? 'business' : now));
  }

  // A boolean, so that a host which passes a new port object on each render does not set off the
  // effects again.
  const hasPort = Boolean(port);
  const open = useEffectEvent(() => {
    void change.restore({ ask: hasPort });
    void load();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page or service begins anew
  useEffect(() => {
    if (visible) open();
  }, [visible, entry, hasPort]);
  // Reads even while hidden, because the host shows who pays. It runs on mounting and when a port
  // appears or goes, not on closing.
  const readHidden = useEffectEvent(() => {
    if (!visible) void load();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the host shows what another service says
  useEffect(() => readHidden(), [hasPort]);
  // On return to the app a pending change is checked first; the list is read only when there is
  // none.
  useForeground(() => {
    if (!visible) return;
    if (pending) void (port && change.check());
    else void load();
  });

  const snapshot = profiles.data;
  // A service that answers with `connected` false counts as unavailable. Loading and errors pass
  // through unchanged.
  const state = profiles.state === 'ready' && !snapshot.connected ? 'unavailable' : profiles.state;
  const tellState = useEffectEvent((now: ReadState) => host.onState?.(now));
  useEffect(() => tellState(state), [state]);

  // A trial request for canSwitchProfile, made from what is on screen. The personal page asks for
  // 'PERSONAL' whatever the choice is.
  const asked: ProfileSwitch = {
    owner,
    requestId: noRequest,
    expectedRevision: snapshot.revision,
    profileId: page === 'personal' ? 'PERSONAL' : choice,
  };
  // Waits for the restore, since a saved change may still turn up and a second one must not start
  // beside it.
  const canChoose = hasPort && change.restored && !change.blocked && !pending && !busy && state === 'ready';
  const canSwitch = canChoose && canSwitchProfile(snapshot, asked);
  const canConfirm = canSwitch && (page === 'personal' || page === 'review');
  const failedRead =
    state === 'error' && !pending
      ? 'Refresh your profiles before changing the paying profile. Your last confirmed choice is kept.'
      : '';
  const backToBusiness = page === 'review' || (page === 'signup' && signupFrom === 'business');

  return {
    page,
    snapshot,
    state: change.restored ? state : 'loading',
    choice,
    pending: pending !== null,
    busy,
    result: result?.status,
    error: change.blocked ? failures.restore : error || failedRead,
    canChoose,
    canReview: canSwitch && page === 'business',
    canConfirm,
    canCheck: hasPort && !change.blocked,
    returnLabel,
    backLabel:
      pending || busy || !backToBusiness
        ? returnLabel
        : page === 'review'
          ? 'Back to profile selection'
          : 'Back to business profiles',
    // Closing is allowed while a change is pending, as the request remains in the store of its
    // owner.
    onBack() {
      if (pending || busy || !backToBusiness) return onClose();
      setPage('business');
    },
    onWallet: onClose,
    onSignup() {
      setSignupFrom('business');
      setPage('signup');
    },
    onBusiness: () => setPage('business'),
    onChoice(id) {
      setChoice(id);
      setError('');
    },
    onReview() {
      setPage('review');
      setError('');
    },
    // Repeats the check of the button, then gives the change its own id in place of the trial one.
    // An answer is matched to the request by that id, among other fields.
    onConfirm() {
      if (!canConfirm) return;
      setError('');
      void change.run({ ...asked, requestId: randomUUID() });
    },
    onRetry: () => void load(),
    onStatus: () => void change.check(),
    onDone: () => void change.finish(),
  };
}
