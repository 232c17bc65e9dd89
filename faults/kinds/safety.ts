import { type ComponentProps, createElement, useEffect, useState, useSyncExternalStore } from 'react';
import { allCheckins, openCheckin } from '../../service/safety/checkins.ts';
import { changePins, pinsOf } from '../../service/safety/pins.ts';
import { casesOf } from '../../service/support/cases.ts';
import type { User } from '../../service/world.ts';
import { usePolling } from '../../src/core/usePolling.ts';
import type { CheckinView } from '../../src/driver/safety/CheckinView.tsx';
import { readCheckin } from '../../src/driver/safety/checkin.ts';
import { DriverSafetyPhase6Checkin } from '../../src/driver/safety/DriverCheckin.tsx';
import { createPanicAlert } from '../../src/driver/safety/panicAlert.ts';
import { type Behind, kindOf, pageOf } from '../kind.ts';
import type { Running } from '../phone.ts';

type Api = Pick<Running, 'api'>;

/** Both PINs of a driver who has set them up. */
export function givePins(person: User) {
  const [normal, duress] = ['1234', '4321'];
  void changePins(person, {
    ...{ normal_pin: normal, normal_pin_confirmation: normal },
    ...{ duress_pin: duress, duress_pin_confirmation: duress },
  });
}

export const pinOf = (person: User) =>
  Buffer.from(pinsOf(person).normal?.hash ?? '')
    .toString()
    .replace(/\D/g, '');

/** As the shell does: a question stays until its driver leaves it. */
function Checkin({ api }: Api) {
  const { data, refresh } = usePolling(
    () => readCheckin(api, '/v1/driver/safety/checkin/active'),
    api.session?.user.id ?? '',
    60_000,
  );
  const [asked, setAsked] = useState(data);
  if (data && data.id !== asked?.id) setAsked(data);
  const none = () => undefined;
  if (!asked) return createElement('Nothing', { known: data !== undefined });
  return createElement(DriverSafetyPhase6Checkin, {
    ...{ api, key: asked.id, checkin: asked },
    ...{ onReturn: none, onRefresh: refresh, onAnswered: none, onSafety: none },
  });
}
const checkin = kindOf<Partial<ComponentProps<typeof CheckinView>> & { known?: boolean }>({
  role: 'DRIVER',
  prepare(person) {
    givePins(person);
    openCheckin(person);
  },
  page: ({ api }) => createElement(Checkin, { api }),
  wish: ({ checkin: asked, phase, busy, known }) =>
    phase === 'entry' && !busy ? asked?.id : known || phase === 'resolved' ? null : undefined,
  steps: (_, person) => [({ onPin }) => onPin?.(pinOf(person)), ({ onConfirm }) => onConfirm?.()],
  said: ({ busy, phase, error }) =>
    busy ? 'busy' : phase === 'resolved' ? 'done' : error ? 'open' : 'quiet',
  goOn({ error, pin, onPin, onConfirm }, person) {
    if (!error) return;
    if (pin) onConfirm?.();
    else onPin?.(pinOf(person));
  },
  kept: (person) =>
    allCheckins()
      .filter((each) => each.driver_id === person.id && each.answered === 'normal')
      .map(({ id }) => id),
});

const panicPage = pageOf(({ api }: Api) => {
  const [{ panic, stand }] = useState(() => {
    let place: { lat: number; lng: number; recorded_at: string } | null = null;
    const get = () => place;
    return {
      panic: createPanicAlert(api, { get, look: async () => {}, forget() {} }),
      stand(lat: number) {
        place = { lat, lng: 28, recorded_at: new Date().toISOString() };
      },
    };
  });
  useEffect(() => {
    void panic.open();
    return panic.end;
  }, [panic]);
  return { ...panic, ...useSyncExternalStore(panic.subscribe, panic.get), stand };
});
/** Each alert comes from another place. */
const panic = kindOf<Behind<typeof panicPage>>({
  role: 'DRIVER',
  page: ({ api }) => panicPage({ api }),
  wish: ({ state }, next) => (state === 'idle' || state === 'received' ? String(next) : undefined),
  steps: (mark) => [
    ({ state, anew }) => (state === 'received' ? anew() : undefined),
    ({ stand }) => stand(Number(mark)),
    ({ tap }) => tap(),
    ({ tap }) => tap(),
    ({ tap }) => tap(),
  ],
  said: ({ state, earlier }) =>
    state === 'received' ? (earlier ? 'quiet' : 'done') : state === 'idle' ? 'quiet' : 'busy',
  goOn() {},
  kept: (person) => casesOf(person, 'PANIC_ALERT').map(({ alert }) => String(Object(alert?.location).lat)),
});

export const safety = { 'safety check-in': checkin, 'panic alert': panic };
