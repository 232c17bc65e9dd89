import type { Channel, LocalNotice, NoticeData } from './notifications';

export type { Channel, LocalNotice, NoticeData } from './notifications';

// The page stands in for the phone's notification service: it shows notices through the browser's own
// notifications, and gets its pushes from the local service for as long as it is open.

type Listener = (data: NoticeData) => void;
type Push = { id: string; title: string; body: string; data: NoticeData };

const shown = new Map<string, Notification>();
const arrivals = new Set<Listener>();
const taps = new Set<Listener>();
let decide = (_: NoticeData) => true;
let receiving = '';

export function decidePresentation(shows: (data: NoticeData) => boolean) {
  decide = shows;
}

export async function prepareChannel(_: Channel): Promise<void> {}

/** Both apps run in one browser and are pushed to apart, as on a phone. */
export const ownPushProject: string | null = `browser-${window.location.pathname.split('/')[1]}`;

export async function pushToken(projectId: string): Promise<string> {
  const key = `push-token.${projectId}`;
  const token = window.localStorage.getItem(key) ?? `ExponentPushToken[${crypto.randomUUID()}]`;
  window.localStorage.setItem(key, token);
  if (receiving !== token) {
    receiving = token;
    void receive(token);
  }
  return token;
}

export async function dropPushToken(): Promise<void> {
  receiving = '';
  for (const key of Object.keys(window.localStorage)) {
    if (key.startsWith('push-token.')) window.localStorage.removeItem(key);
  }
}

export const showNotice = async ({ id, title, body, data }: LocalNotice): Promise<void> =>
  arrive({ id, title, body, data });

export async function clearNotices(): Promise<void> {
  for (const notice of shown.values()) notice.close();
  shown.clear();
}

export async function withdrawNotices(which: (data: NoticeData) => boolean): Promise<void> {
  for (const [id, notice] of shown) {
    if (!which(notice.data)) continue;
    notice.close();
    shown.delete(id);
  }
}

export const onNoticeArrival = (listener: Listener) => listen(arrivals, listener);
export const onNoticeTap = (listener: Listener) => listen(taps, listener);
export const onPushTokenChange = (_: () => void) => () => {};

function listen(listeners: Set<Listener>, listener: Listener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Each answer comes when there is a push, or after a while without one. */
async function receive(token: string) {
  while (receiving === token) {
    try {
      const answer = await fetch(`/local/pushes/next?token=${encodeURIComponent(token)}`);
      if (!answer.ok) throw new Error(answer.statusText);
      const { pushes }: { pushes: Push[] } = await answer.json();
      if (receiving === token) pushes.forEach(arrive);
    } catch {
      await new Promise((resume) => setTimeout(resume, 10_000));
    }
  }
}

function arrive({ id, title, body, data }: Push) {
  // In the background a phone shows every notice without asking the app.
  if (document.hidden || decide(data)) {
    const notice = new Notification(title, { body, tag: id, data });
    notice.onclick = () => {
      window.focus();
      shown.delete(id);
      for (const listener of [...taps]) listener(data);
    };
    shown.set(id, notice);
  }
  for (const listener of [...arrivals]) listener(data);
}
