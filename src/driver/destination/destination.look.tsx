import type { Looks } from '../../ui/look/Stage';
import type { PageProps } from './DestinationViews';
import { DestinationPage } from './DriverDestinationFlow';
import type { DestinationSettings } from './destination';

const press = () => undefined;
const at = (address: string) => ({ lat: -25.7826, lng: 28.2757, address });
const settings: DestinationSettings = {
  is_online: true,
  active: null,
  home: at('4 Protea Road, Waterkloof Ridge, Pretoria'),
  work: null,
  favourites: [{ id: 'g', name: 'Gym', point: at('Menlyn Park, Atterbury Road, Menlyn, Pretoria') }],
  automatic_home_enabled: false,
  remaining_seconds: 7000,
};
const page = (changes: Partial<PageProps>) => (
  <DestinationPage
    settings={settings}
    loading={false}
    reload={press}
    view="setup"
    choice={null}
    arrival={{ wanted: false, day: 0, time: '18:30' }}
    automatic={false}
    place={null}
    busy={false}
    error=""
    choose={press}
    arrive={press}
    changePlace={press}
    edit={press}
    openAutomatic={press}
    switchAutomatic={press}
    setActive={press}
    savePlace={press}
    saveAutomatic={press}
    onBack={press}
    onTab={press}
    onPin={press}
    onRemove={press}
    {...changes}
  />
);

export default {
  setup: page({}),
  'offline, with an arrival': page({
    settings: { ...settings, is_online: false },
    choice: { label: 'Home', point: at('4 Protea Road, Waterkloof Ridge, Pretoria') },
    arrival: { wanted: true, day: 1, time: '7:30' },
    error: 'Enter an arrival time in 24-hour format, such as 18:30.',
  }),
  'not loaded': page({ settings: undefined }),
  'automatic Home': page({ view: 'automatic' }),
  'a favourite': page({
    view: 'edit',
    place: { kind: 'favourite', id: 'g', name: 'Gym', point: at('Menlyn Park, Menlyn, Pretoria') },
  }),
} satisfies Looks;
