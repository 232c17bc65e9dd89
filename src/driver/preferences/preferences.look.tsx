import type { Looks } from '../../ui/look/Stage';
import { PreferencesPage } from './DriverRidePreferences';
import type { PageProps } from './PreferenceViews';
import { fromData, readPreferences } from './preferences';

const press = () => undefined;
const later = async () => undefined;
const data = readPreferences({
  vehicle_id: 'a',
  vehicles: [
    {
      id: 'a',
      make: 'Toyota',
      model: 'Corolla Quest',
      plate: 'JR 45 KL GP',
      status: 'Approved',
      selectable: true,
      illustration_tier_code: 'COMFORT',
    },
    {
      id: 'b',
      make: 'Mercedes-Benz',
      model: 'V-Class',
      plate: '',
      status: 'Needs correction',
      selectable: false,
      illustration_tier_code: 'XL_LUXURY',
    },
    {
      id: 'c',
      make: 'Toyota',
      model: 'Quantum',
      plate: 'BB 11 CC GP',
      status: 'Under review',
      selectable: false,
    },
  ],
  tiers: [
    { code: 'ECONOMY', name: 'Economy' },
    { code: 'COMFORT', name: 'Comfort' },
    { code: 'PREMIUM', name: 'Premium' },
  ],
  disabled_tiers: ['ECONOMY'],
  pet_friendly_enabled: true,
  auto_accept_enabled: false,
  can_change_vehicle: true,
  destination_filter_active: true,
});
const page = (changes: Partial<PageProps>) => (
  <PreferencesPage
    api={undefined as never}
    data={data}
    choices={fromData(data)}
    view="preferences"
    chosen={data.vehicles[0]}
    documents={null}
    busy={false}
    loading={false}
    error=""
    saved={false}
    load={press}
    open={press}
    change={press}
    mark={press}
    save={press}
    driveChosen={later}
    showDocuments={later}
    back={later}
    onTab={press}
    onAccount={press}
    {...changes}
  />
);
const [, faulty] = data.vehicles;

export default {
  preferences: page({}),
  saved: page({ saved: true }),
  'not loaded': page({
    data: null,
    error: 'Could not load your preferences. Check your connection and try again.',
  }),
  vehicles: page({ view: 'vehicle', error: 'Go offline before changing your vehicle.' }),
  'automatic acceptance': page({ view: 'automatic' }),
  documents: page({
    view: 'documents',
    documents: faulty
      ? {
          of: faulty,
          list: [
            {
              document_type: 'VEHICLE_LICENCE_DISC',
              document_status: 'Rejected',
              expires_at: '2027-03-31T00:00:00Z',
              rejection_reason: 'The date can’t be read.',
            },
          ],
        }
      : null,
  }),
} satisfies Looks;
