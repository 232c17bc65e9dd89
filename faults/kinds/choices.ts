import { useEffect, useEffectEvent } from 'react';
import { wishesOf } from '../../service/trip/driverWishes.ts';
import { usePolling } from '../../src/core/usePolling.ts';
import { usePreferences } from '../../src/driver/preferences/usePreferences.ts';
import { preferencePath, useDezoRuvov } from '../../src/driver/safety/useDezoRuvov.ts';
import { trackingSchema } from '../../src/driver/settings/preferenceRecords.ts';
import { useSavedChoices } from '../../src/driver/settings/useSavedChoices.ts';
import type { ChoiceRecord } from '../../src/rider/account/choiceRecord.ts';
import { messagePreferences } from '../../src/rider/account/messagePreferences.ts';
import { trackingPreferences } from '../../src/rider/account/trackingPreferences.ts';
import { useChoices } from '../../src/rider/account/useChoices.ts';
import { type Behind, failed, kindOf, opposite, pageOf, switched } from '../kind.ts';
import type { Running } from '../phone.ts';
import { recordOf } from '../service.ts';
import { givePins } from './safety.ts';

type Api = Pick<Running, 'api'>;
/** The next switch, the other way. */
const turned = (choices: object, next: number) => {
  const marks = switched(choices);
  return opposite(marks[next % marks.length]);
};
const nameIn = (mark: string) => mark.replace(/ \w+$/, '');
const isOn = (mark: string) => mark.endsWith(' on');

const ridersPage = pageOf(({ api, record }: Api & { record: ChoiceRecord<string> }) => {
  const choices = useChoices(api, record, { other: 'This choice is unconfirmed.' });
  const load = useEffectEvent(choices.refresh);
  useEffect(() => load(), []);
  return choices;
});
const ofRider = (record: ChoiceRecord<never>, path: string) =>
  kindOf<Behind<typeof ridersPage>>({
    role: 'RIDER',
    page: ({ api }) => ridersPage({ api, record: record as ChoiceRecord<string> }),
    wish: ({ values, locked }, next) => (locked || !values ? undefined : turned(values, next)),
    steps: (mark) => [({ choose }) => choose(nameIn(mark))],
    said: ({ news }) =>
      ({ saving: 'busy', checking: 'busy', saved: 'done', error: 'open', conflict: 'failed', idle: 'quiet' })[
        news.state
      ] as 'busy',
    shows: ({ values, locked }) => (values && !locked ? switched(values) : undefined),
    goOn: ({ retry }) => retry(),
    kept: (person) => switched(recordOf(person, path).snapshot.values),
  });

const trackingPath = '/v1/driver/phase8/tracking';
const driversPage = pageOf(({ api }: Api) => useSavedChoices(api, trackingPath, trackingSchema, 'Tracking'));
const trackingOf = ({ analytical, targeting }: { analytical: boolean; targeting: boolean }) => ({
  analytical,
  targeting,
});
const ofDriver = kindOf<Behind<typeof driversPage>>({
  role: 'DRIVER',
  page: ({ api }) => driversPage({ api }),
  wish: ({ value, busy, loading }, next) =>
    value && !busy && !loading ? turned(trackingOf(value), next) : undefined,
  steps: (mark) => [
    ({ value, save }) =>
      value && save({ ...trackingOf(value), [nameIn(mark)]: isOn(mark) }, { title: 'Saved', text: '' }),
  ],
  said: ({ busy, loading, saved, error, value }, mark) => {
    if (busy || loading) return 'busy';
    if (saved) return 'done';
    // What the switches show beside it is how things are.
    return error ? (value && switched(value).includes(mark) ? 'refused' : 'failed') : 'quiet';
  },
  shows: ({ value, loading }) => (value && !loading ? switched(trackingOf(value)) : undefined),
  goOn: ({ retry }) => retry(),
  kept: (person) => switched(trackingOf(recordOf(person, trackingPath))),
});

const dezoRuvovPage = pageOf(({ api }: Api) => {
  const poll = usePolling(() => api.request(preferencePath), api.session?.user.id ?? '', 30_000);
  return useDezoRuvov(api, poll);
});
const dezoRuvov = kindOf<Behind<typeof dezoRuvovPage>>({
  role: 'DRIVER',
  prepare: givePins,
  page: ({ api }) => dezoRuvovPage({ api }),
  wish: ({ setting, busy, unconfirmed }) =>
    setting && !busy && !unconfirmed ? opposite(switched({ watch: setting.enabled })[0]) : undefined,
  steps: (mark) => [({ save }) => save(isOn(mark))],
  said: ({ busy, unconfirmed, notice, error }) =>
    busy
      ? 'busy'
      : unconfirmed
        ? 'open'
        : error
          ? failed(error)
          : notice === 'Setting saved.'
            ? 'done'
            : 'quiet',
  shows: ({ setting, unconfirmed }) =>
    setting && !unconfirmed ? switched({ watch: setting.enabled }) : undefined,
  goOn: ({ refresh }) => refresh(),
  kept: (person) => switched({ watch: recordOf(person, preferencePath).enabled }),
});

const ridesPage = pageOf(({ api }: Api) => usePreferences(api, () => undefined));
const rides = kindOf<Behind<typeof ridesPage>>({
  role: 'DRIVER',
  page: ({ api }) => ridesPage({ api }),
  wish: ({ data, busy, loading }) =>
    data && !busy && !loading ? opposite(switched({ pets: data.pet_friendly_enabled })[0]) : undefined,
  steps: (mark) => [
    ({ choices, change }) => choices && change({ ...choices, pet_friendly_enabled: isOn(mark) }),
    ({ save }) => save(),
  ],
  said: ({ busy, loading, saved, error }) =>
    busy || loading ? 'busy' : saved ? 'done' : error ? 'open' : 'quiet',
  shows: ({ data, loading }) =>
    data && !loading ? switched({ pets: data.pet_friendly_enabled }) : undefined,
  goOn: ({ data, load, save }) => (data ? save() : load()),
  kept: (person) => switched({ pets: wishesOf(person).pet_friendly_enabled }),
});

export const choices = {
  'messages wanted': ofRider(messagePreferences as ChoiceRecord<never>, '/v1/me/message-preferences'),
  'tracking allowed': ofRider(trackingPreferences as ChoiceRecord<never>, '/v1/me/tracking-preferences'),
  'driver’s tracking': ofDriver,
  DezoRuvov: dezoRuvov,
  'rides wanted': rides,
};
