import type { Delivery, Reading, ServiceNotice } from './backgroundLocation';

export type { Delivery, Reading, ServiceNotice } from './backgroundLocation';

// A browser gives positions only while the page is open. Until then the task runs as on a phone.

const tasks = new Map<string, (delivery: Delivery) => Promise<void>>();
const timers = new Map<string, number>();

export function defineLocationTask(name: string, body: (delivery: Delivery) => Promise<void>) {
  tasks.set(name, body);
}

export async function startLocationUpdates(name: string, _: ServiceNotice): Promise<void> {
  const deliver = (delivery: Delivery) => {
    if (timers.has(name)) void tasks.get(name)?.(delivery);
  };
  const read = () =>
    navigator.geolocation.getCurrentPosition(
      ({ coords, timestamp }) =>
        deliver({ readings: [{ coords, timestamp } satisfies Reading], failed: false }),
      () => deliver({ readings: [], failed: true }),
      { enableHighAccuracy: true, timeout: 14_000 },
    );
  window.clearInterval(timers.get(name));
  timers.set(name, window.setInterval(read, 15_000));
  read();
}

export async function stopLocationUpdates(name: string): Promise<void> {
  window.clearInterval(timers.get(name));
  timers.delete(name);
}

export const locationUpdatesStarted = async (name: string): Promise<boolean> => timers.has(name);
