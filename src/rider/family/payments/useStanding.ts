import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { hasStatus } from '../../../core/apiError';
import type { LocalStore } from '../../../core/localStore';
import { useForeground } from '../../../core/useForeground';
import { useLineBack } from '../../../core/useLineBack';
import { useReading } from '../../../core/useReading';
import { randomUUID } from '../../../platform/crypto';
import type { ChangeKind } from '../changes';
import { type Hold, holdOf } from '../hold';
import { useFamilyChange } from '../useFamilyChange';
import type { ConsentChange, ConsentResult } from './consents';

export type Standing = { role: 'OWNER' | 'MEMBER'; family_label: string; feature_enabled: boolean };

/** What differs from one of the owner's consents to another, apart from its pages. */
export type ConsentRules<D extends Standing, C extends ConsentChange> = {
  kind: ChangeKind<C, ConsentResult>;
  read(api: ApiClient, owner: string, familyId: string): Promise<D>;
  /** What the owner decides on, such as wallet and members. Once it changes, they look again before they go on. */
  groundsOf(data: D): unknown;
  may(action: C['action'], data: D, blocked: Hold): boolean;
  /** Whether a change of which there is no trace may be sent again. */
  mayRepeat(change: C, data: D | null, blocked: Hold): boolean;
  /** What was read stays on the screen while it is read anew. Never for somebody's money, nor while the app is away. */
  stays?: boolean;
  /** With these statuses the service says that there is nothing to be had. */
  unavailable: readonly number[];
  texts: {
    /** The grounds changed, and not by the owner on this page. */
    changed: string;
  };
};

export type StandingProps<D> = {
  api: ApiClient;
  familyId: string;
  /** Something else about the family isn't settled: nothing new is agreed to meanwhile. */
  blocked: Hold;
  /** Reads the family anew: often that had only failed. */
  onRecheck?(): void;
  /** The grounds at the last visit, if they are known. */
  known?: unknown;
  /** `same` is false once the grounds have changed: what the owner had chosen is then void. */
  onRead?(data: D, same: boolean): void;
  /** The service has decided on a change, so what was last seen of that family is out of date. */
  onDecided?(familyId: string): void;
  /** A change came to its end, whatever became of it. */
  onSettled?(): void;
  store?: LocalStore | undefined;
};
type Props<D> = StandingProps<D> & {
  /** The owner has to begin again from the first page. */
  onAnew(): void;
};

/** How one consent stands, and the one change of it that may be on its way. */
export function useStanding<D extends Standing, C extends ConsentChange>(
  consent: ConsentRules<D, C>,
  { api, familyId, blocked, known = null, store, ...on }: Props<D>,
) {
  const { kind, stays = false, texts } = consent;
  const { onRecheck, onRead, onDecided, onSettled, onAnew } = on;
  const [owner] = useState(() => api.session?.user.id ?? '');
  const reading = useReading<D | null>(null, 'loading');
  const grounds = useRef(known === null ? null : JSON.stringify(known));
  const changedHere = useRef(false);

  const change = useFamilyChange({
    ...{ api, owner, kind, store, deferRestore: true, state: reading.state },
    onIdle: () => stays || void refresh(),
    accepted: decided,
    onSettled() {
      onSettled?.();
      onAnew();
      return refresh();
    },
  });

  /** Marks a change as the owner's own, so that they don't read that "something changed" on the family's page. */
  function decided(): void {
    const about = change.get().pending?.familyId ?? familyId;
    if (about === familyId) changedHere.current = true;
    onDecided?.(about);
  }

  async function refresh(): Promise<boolean> {
    const data = await reading.read(() => consent.read(api, owner, familyId), {
      quiet: stays && reading.get().state === 'ready',
      stateOf: (error) =>
        consent.unavailable.some((status) => hasStatus(error, status)) ? 'unavailable' : 'error',
    });
    if (!data) return false;
    const [before, now] = [grounds.current, JSON.stringify(consent.groundsOf(data))];
    const isNews = before !== now && before !== null && !changedHere.current;
    grounds.current = now;
    changedHere.current = false;
    onRead?.(data, before === now);
    if (isNews && !change.get().pending) {
      onAnew();
      change.say({ error: texts.changed });
    }
    return true;
  }

  const open = useEffectEvent(async () => {
    if (!stays) return change.restore();
    // Before it is known what the owner had sent, their own change would pass for somebody else's.
    await change.restore({ ask: false });
    void refresh();
    return change.check();
  });
  useEffect(() => void open(), []);
  useForeground(
    () => {
      if (!stays) void change.restore();
      else void (change.pending ? change.check() : refresh());
    },
    () => stays || reading.put(null, 'loading'),
  );
  useLineBack(() => void (reading.get().state === 'error' && refresh()));

  const { state } = reading;
  const data = stays || state === 'ready' ? reading.data : null;
  const { pending, free } = change;
  return {
    data,
    state,
    change,
    blocked,
    /** Why what builds on this consent can't be agreed to. */
    hold: blocked || holdOf(change, state),
    /** No change is on its way, and none is in doubt. */
    free,
    canRetry:
      !change.busy &&
      pending !== null &&
      consent.mayRepeat(pending, state === 'ready' ? data : null, blocked),
    can: (action: C['action']) =>
      free && state === 'ready' && data?.role === 'OWNER' && consent.may(action, data, blocked),
    onRefresh() {
      // An owner who refreshes has read the last message.
      change.read();
      if (blocked) onRecheck?.();
      void refresh();
    },
    /** What was read meanwhile may be other than what the owner agreed to: then it isn't sent. */
    ask(wanted: Omit<C, 'owner' | 'requestId' | 'familyId'>) {
      const seen = reading.get();
      const whole = { ...wanted, owner, requestId: randomUUID(), familyId } as C;
      void change.request(whole, () => stays || reading.get() === seen);
    },
  };
}
