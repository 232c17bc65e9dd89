import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { createBus } from '../../core/bus';
import { useAction } from '../../core/useAction';
import { lastReturn } from '../../core/useForeground';
import { usePolling, usePollValue } from '../../core/usePolling';
import { helpCentreOf } from './helpCentre';
import { type SupportCase, supportCapabilities } from './supportModel';
import { createSupportOutbox, type PendingSupportRequest, unreadable } from './supportOutbox';

/** Older than this, the word that support takes cases no longer counts. */
const freshFor = 90_000;

/** What the pages of one host share to write to support. Its host gives the place a key that names the rider. */
export function useRiderSupport(api: ApiClient, visible = true) {
  const action = useAction();
  const [{ owner, outbox, show, onFiled }] = useState(() => deskOf(api));
  const state = useSyncExternalStore(outbox.subscribe, outbox.get);
  useLayoutEffect(() => outbox.mount(), [outbox]);
  useLayoutEffect(() => (visible ? show() : undefined), [show, visible]);
  useEffect(() => {
    if (visible) void outbox.restore();
  }, [outbox, visible]);

  const caps = usePolling(
    async () => (visible ? supportCapabilities(api) : null),
    `${owner}:${visible}`,
    60_000,
  );
  const open = usePollValue(
    caps,
    ({ data, error, updatedAt }, now) =>
      data?.cases_available === true &&
      !error &&
      now - updatedAt < freshFor &&
      updatedAt >= lastReturn() &&
      AppState.currentState === 'active',
  );
  const ready = visible && open && state.restored && !state.blocked && !state.busy;

  const whenReady =
    <Args extends unknown[]>(act: (...args: Args) => Promise<SupportCase>) =>
    async (...args: Args) => {
      if (!ready) throw new Error('Refresh support availability before submitting. Your draft is kept.');
      return act(...args);
    };
  return {
    owner,
    action,
    caps,
    /** Also while nobody knows: whoever opens the list of cases will see. */
    hasCases: caps.data?.cases_available !== false,
    ready,
    pending: state.pending,
    restored: state.restored && !state.blocked,
    restoreError: state.blocked ? unreadable : '',
    retryAllowed: state.notFound,
    /** What was typed for a request is no draft any more, whichever page has learned that it arrived. */
    onFiled,
    create: whenReady(outbox.create),
    reply: whenReady(outbox.reply),
    recover: whenReady(outbox.recover),
    retry: whenReady(outbox.retry),
  };
}
export type RiderSupport = ReturnType<typeof useRiderSupport>;

function createDesk(api: ApiClient, owner: string) {
  let shown = 0;
  const filed = createBus<PendingSupportRequest>();
  filed.subscribe(helpCentreOf(owner).sent);
  return {
    api,
    owner,
    onFiled: filed.subscribe,
    show() {
      shown += 1;
      return () => {
        shown -= 1;
      };
    },
    outbox: createSupportOutbox({
      api,
      owner,
      isShown: () => shown > 0 && AppState.currentState === 'active',
      onFiled: filed.tell,
    }),
  };
}

let desk: ReturnType<typeof createDesk> | undefined;

/** All pages share one: a request sent from the pickup is settled on the ride's screen that has replaced it. */
function deskOf(api: ApiClient) {
  const owner = api.session?.user.id ?? '';
  if (desk?.api !== api || desk.owner !== owner) desk = createDesk(api, owner);
  return desk;
}
