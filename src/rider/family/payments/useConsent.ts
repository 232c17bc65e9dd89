import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { hasStatus } from '../../../core/apiError';
import { useForeground } from '../../../core/useForeground';
import { useReading } from '../../../core/useReading';
import { randomUUID } from '../../../platform/crypto';
import { hideKeyboard } from '../../../ui/keyboard';
import { useBack } from '../../../ui/layers/useBack';
import type { ChangeKind } from '../changes';
import type { ReadingTexts } from '../FamilyFrame';
import { type FamilyChange, useFamilyChange } from '../useFamilyChange';
import type { ConsentChange, ConsentResult } from './consents';

type Standing = { role: 'OWNER' | 'MEMBER'; family_label: string; feature_enabled: boolean };

/** All in which one of the owner's consents differs from the others, as its pages go. */
export type Consent<D extends Standing, C extends ConsentChange, P extends string> = {
  kind: ChangeKind<C, ConsentResult>;
  read(api: ApiClient, owner: string, familyId: string): Promise<D>;
  /** What the owner decides on. Once it is another, they look again before they go on. */
  groundsOf(data: D): unknown;
  may(action: C['action'], data: D, blocked: boolean): boolean;
  /** Whether a change of which there is no trace may be sent again. */
  mayRepeat(change: C, data: D | null, blocked: boolean): boolean;
  /** What was read stays in sight while it is read anew. Of somebody's money it doesn't, nor while the app is away. */
  stays?: boolean;
  /** With these statuses the service says that there is nothing to be had. */
  unavailable: readonly number[];
  /** `name` is what the way back to the page calls it. */
  pages: Readonly<Record<P, { title: string; name?: string }>>;
  /** From where its first page opens. */
  host: string;
  texts: ReadingTexts & {
    /** The grounds changed, and not by the owner on this page. */
    changed: string;
    /** A change that was made for another family. */
    elsewhere: string;
  };
};

type Props<D, P> = {
  api: ApiClient;
  familyId: string;
  /** Something else about the family isn't settled: nothing new is agreed to meanwhile. */
  blocked: boolean;
  first: P;
  /** The grounds at the last visit, if they are known. */
  known?: unknown;
  /** Unless it stands on the same grounds as before, what was chosen on them is void. */
  onRead?(data: D, same: boolean): void;
  /** A change came to its end, whatever became of it. */
  onSettled?(): void;
};

/** One consent on the pages that show it, change it and tell what became of that. */
export function useConsent<D extends Standing, C extends ConsentChange, P extends string>(
  consent: Consent<D, C, P>,
  { api, familyId, blocked, first, known = null, onRead, onSettled }: Props<D, NoInfer<P>>,
) {
  const { kind, stays = false, texts } = consent;
  const [owner] = useState(() => api.session?.user.id ?? '');
  const reading = useReading<D | null>(null, 'loading');
  const [pages, setPages] = useState<readonly P[]>([first]);
  const [agreed, setAgreed] = useState(false);
  const grounds = useRef(known === null ? null : JSON.stringify(known));

  const change = useFamilyChange({
    api,
    owner,
    kind,
    deferRestore: true,
    onIdle: () => stays || void refresh(),
    onSettled() {
      // What the owner changed here is no news to them, whenever it is read.
      grounds.current = null;
      onSettled?.();
      go([first]);
      return refresh();
    },
  });

  async function refresh(): Promise<boolean> {
    const data = await reading.read(() => consent.read(api, owner, familyId), {
      quiet: stays && reading.get().state === 'ready',
      stateOf: (error) =>
        consent.unavailable.some((status) => hasStatus(error, status)) ? 'unavailable' : 'error',
    });
    if (!data) return false;
    const [before, now] = [grounds.current, JSON.stringify(consent.groundsOf(data))];
    grounds.current = now;
    onRead?.(data, before === now);
    if (before !== now && before !== null && !change.get().pending) {
      go([first]);
      change.say({ error: texts.changed });
    }
    return true;
  }

  const open = useEffectEvent(() => {
    if (stays) void refresh();
    void change.restore();
  });
  useEffect(() => open(), []);
  useForeground(
    () => {
      if (!stays) void change.restore();
      else void (change.pending ? change.check() : refresh());
    },
    () => {
      if (stays) return;
      reading.put(null, 'loading');
      setAgreed(false);
    },
  );

  /** Whoever goes to another page hasn't agreed to anything there. */
  function go(next: readonly P[]) {
    hideKeyboard();
    setAgreed(false);
    setPages(next);
  }
  function back() {
    if (pages.length === 1) return false;
    go(pages.slice(0, -1));
    return true;
  }
  useBack(back);

  const { state } = reading;
  const data = stays || state === 'ready' ? reading.data : null;
  const { pending, free } = change;
  const saved: FamilyChange = {
    ...change,
    restore() {
      if (change.blocked) go([first]);
      return change.restore();
    },
  };
  return {
    data,
    state,
    change: saved,
    blocked,
    /** No change is on its way, and none is in doubt. */
    free,
    canRetry: !change.busy && pending !== null && consent.mayRepeat(pending, data, blocked),
    elsewhere: pending && pending.familyId !== familyId ? texts.elsewhere : undefined,
    page: pages.at(-1) ?? first,
    below: pages.at(-2),
    agreed,
    onAgree: setAgreed,
    can: (action: C['action']) =>
      free && state === 'ready' && data?.role === 'OWNER' && consent.may(action, data, blocked),
    onOpen(page: P) {
      if (pages.at(-1) === page) return;
      change.say({});
      go([...pages, page]);
    },
    onPrevious: back,
    onRefresh: () => void refresh(),
    /** What was read meanwhile may be other than what the owner agreed to: then it isn't sent. */
    ask(wanted: Omit<C, 'owner' | 'requestId' | 'familyId'>) {
      const seen = reading.get();
      const whole = { ...wanted, owner, requestId: randomUUID(), familyId } as C;
      void change.request(whole, () => stays || reading.get() === seen);
    },
  };
}
