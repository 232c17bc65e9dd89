import { serviceNow } from '../../core/serviceTime';
import { useClockValue } from '../../core/useClock';
import { useReading } from '../../core/useReading';
import { cleanSharedSnapshot, type SharedAccess, type SharedSnapshot } from './sharedAccess';
import type { SharedPort } from './sharedRequest';

/** How long a list may be relied on: an owner can take access back at any time. */
const lasts = 30_000;
/** When a page that needs it has to read it again. */
const renewed = 20_000;

/** When the service said something: by its own clock, and by the one in this app. */
export type Said = { serverTime: string; heard: number };

/** The service's time: what expires is judged by the clock that set its end, whatever time the phone tells. */
export const timeSince = ({ serverTime, heard }: Said, now: number) =>
  Date.parse(serverTime) + Math.max(0, now - heard);

/** The rider's access to the profiles of others, and how far it may be relied on now. */
export function useSharedList(owner: string, port: SharedPort | undefined) {
  const list = useReading<{ snapshot: SharedSnapshot; heard: number } | null>(
    null,
    port ? 'loading' : 'unavailable',
  );
  const { snapshot = null, heard = 0 } = list.data ?? {};
  const state = list.state === 'ready' && !snapshot?.connected ? 'unavailable' : list.state;
  const fresh = useClockValue((now) => Boolean(port) && state === 'ready' && now - heard < lasts);
  const due = useClockValue((now) => Boolean(port) && state === 'ready' && now - heard >= renewed);
  // Not the present time, but when an access last ended: so the pages are drawn anew only when another one ends.
  const now = useClockValue((phone) => {
    if (!snapshot) return 0;
    const time = timeSince({ serverTime: snapshot.serverTime, heard }, phone);
    const ends = snapshot.records.map((record) =>
      record.state === 'APPROVED' && record.validUntil ? Date.parse(record.validUntil) : 0,
    );
    return Math.max(0, ...ends.filter((end) => end <= time));
  });

  return {
    snapshot,
    said: snapshot && { serverTime: snapshot.serverTime, heard },
    state,
    fresh,
    due,
    now,
    /** A quiet read leaves the page as it is until the answer comes. */
    read({ quiet = false } = {}) {
      if (!port) return list.put(list.get().data, 'unavailable');
      const load = async () => ({
        snapshot: cleanSharedSnapshot(await port.read(), owner),
        heard: serviceNow(),
      });
      void list.read(load, { quiet });
    },
    /** Takes in what became of one request, unless the list knows better already. */
    learn(record: SharedAccess) {
      const { data, state: before } = list.get();
      if (!data) return;
      const { records } = data.snapshot;
      if (records.some(({ id, revision }) => id === record.id && revision > record.revision)) return;
      const others = records.filter(({ id }) => id !== record.id);
      list.put({ ...data, snapshot: { ...data.snapshot, records: [...others, record] } }, before);
    },
  };
}
