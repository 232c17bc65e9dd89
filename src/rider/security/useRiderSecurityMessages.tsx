import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import { onApprovalMessage, type SecurityMessage, takeApprovalMessage } from '../../core/records/approval';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { useNewest } from '../../core/useNewest';
import { usePolling } from '../../core/usePolling';
import { Layer } from '../../ui/layers/Layer';
import { useBegun } from '../../ui/useBegun';
import { SecurityApprovalBanner } from './SecurityApprovalBanner';
import { SecurityMessagesView } from './SecurityMessagesView';
import {
  joinMessages,
  type MessagesPage,
  markRead,
  readBanner,
  readMessage,
  readMessages,
  seenBanners,
} from './securityMessages';

const atStart: MessagesPage = {
  selected: null,
  arrived: false,
  messages: [],
  next: null,
  busy: false,
  error: '',
};

export type RiderSecurityMessages = {
  banner: ReactNode;
  modal: ReactNode;
  visible: boolean;
  open: () => void;
  close: () => void;
};

/** Tells riders that their identity is approved: once over the home map, and for good among their messages. */
export function useRiderSecurityMessages(
  api: ApiClient,
  enabled: boolean,
  /** Called whenever the messages open or close. */
  onOpen: () => void,
  /** The rider wants the map, and not the menu in which they had tapped the notification. */
  onMap: () => void = () => undefined,
): RiderSecurityMessages {
  const [owner] = useState(api.session?.user.id ?? '');
  const [seen] = useState(() => seenBanners(owner));
  const [banner, setBanner] = useState<string | null>(null);
  const [visible, setVisible] = useState(false);
  const [page, setPage] = useState<MessagesPage>(atStart);
  const change = (next: Partial<MessagesPage>) => setPage((now) => ({ ...now, ...next }));
  const newest = useNewest();

  usePolling(
    async () => {
      if (!enabled) return null;
      const act = beginAct(api);
      const id = await readBanner(api);
      if (!id || !act.isCurrent()) return null;
      if (await seen.has(id)) await seen.acknowledge(api, id);
      else setBanner(id);
      return null;
    },
    `${owner} ${enabled}`,
    15_000,
  );

  const acknowledging = useRef(false);
  async function acknowledge(id: string) {
    if (acknowledging.current) return;
    acknowledging.current = true;
    await seen.acknowledge(api, id).catch(() => undefined);
    acknowledging.current = false;
  }

  async function load(selected: string | null, offset = 0) {
    const still = newest.begin();
    const act = beginAct(api);
    const counts = () => still() && act.isCurrent();
    change({ selected, arrived: false, busy: true, error: '' });
    try {
      if (selected) {
        await readMessage(api, selected);
        if (counts()) change({ arrived: true });
        await markRead(api, selected);
        const read_at = new Date().toISOString();
        const mark = (each: SecurityMessage) =>
          each.id === selected ? { ...each, read_at: each.read_at ?? read_at } : each;
        if (counts()) setPage((now) => ({ ...now, messages: now.messages.map(mark) }));
      } else {
        const { messages, next } = await readMessages(api, offset);
        if (counts()) {
          setPage((now) => ({
            ...now,
            next,
            messages: offset ? joinMessages(now.messages, messages) : messages,
          }));
        }
      }
    } catch (failure) {
      if (counts()) change({ error: errorMessage(failure) });
    }
    if (still()) change({ busy: false });
  }

  function open(id: string | null) {
    if (!enabled) return;
    onOpen();
    setVisible(true);
    void load(id);
  }
  function close() {
    newest.drop();
    setVisible(false);
    change({ selected: null, arrived: false, busy: false, error: '' });
    onOpen();
    requestScreenRefresh();
  }
  const back = () => (page.selected ? void load(null) : close());

  const openTapped = useEffectEvent(() => {
    const id = takeApprovalMessage(owner);
    if (id) open(id);
  });
  useEffect(() => {
    if (!enabled) return;
    // The rider may have tapped a notice before this was there to open it.
    queueMicrotask(() => openTapped());
    return onApprovalMessage(() => openTapped());
  }, [enabled]);

  const putAway = () => {
    if (banner) void acknowledge(banner);
    setBanner(null);
  };
  const begun = useBegun(visible);
  return {
    visible: enabled && visible,
    open: () => open(null),
    close,
    banner: banner ? (
      <SecurityApprovalBanner
        key={banner}
        onShown={() => void acknowledge(banner)}
        onDismiss={putAway}
        onOpen={() => {
          putAway();
          open(banner);
        }}
      />
    ) : null,
    modal: begun ? (
      <Layer open={enabled && visible} label="Messages" onClose={back}>
        <SecurityMessagesView
          {...page}
          onSelect={(id) => void load(id)}
          onRetry={() => void load(page.selected)}
          onMore={(next) => void load(null, next)}
          onBack={back}
          onMap={() => {
            close();
            onMap();
          }}
        />
      </Layer>
    ) : null,
  };
}
