import { View } from 'react-native';
import type { Job } from '../../core/records/trip';
import type { SavedPlace } from '../../maps/placesStore';
import { Notice } from '../../ui/base/Notice';
import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import type { RiderSecurity } from '../security/riderEligibility';
import { RiderHome, type RiderHomeProps } from './RiderHome';

const press = () => undefined;
const point = { lat: -26.1076, lng: 28.0567, address: '12 Rivonia Road, Sandton' };
const trip = (id: string, dropoff_address: string) =>
  ({ id, dropoff_address, job_status: 'COMPLETED', service_code: 'RIDE' }) as Job;
const home: SavedPlace = { id: 'h', userId: 'u1', kind: 'home', name: 'Home', point };
const verified = { verified_identity: true, completed_rides: 4 } as RiderSecurity;

const view = (more: Partial<RiderHomeProps> = {}) => (
  <RiderHome
    owner="u1"
    active
    header={<HomeHeader role="rider" onMenu={press} onProfile={press} />}
    map={() => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />}
    locating={false}
    pickupTime=""
    places={[home]}
    recent={[trip('a', 'O. R. Tambo International Airport, Kempton Park'), trip('b', 'Rosebank Mall')]}
    recentLoading={false}
    recentError=""
    tiers={[]}
    schedule={null}
    courierTest={false}
    loadingServices={false}
    security={verified}
    securityError=""
    dataError=""
    disabled={false}
    onDestination={press}
    onLater={press}
    onService={press}
    onPlace={press}
    onAddPlace={press}
    onRecent={press}
    onLocate={press}
    onPickup={press}
    onRefresh={press}
    onSecurity={press}
    onImmersiveChange={press}
    {...more}
  />
);

export default {
  home: view(),
  'not verified': view({
    places: [],
    security: { ...verified, verified_identity: false },
  }),
  'for later': view({ pickupTime: '25 Sep, 14:30' }),
  'map, for later': view({ initialPosition: 'map', pickupTime: '25 Sep, 14:30' }),
  map: view({ initialPosition: 'map' }),
  explore: view({ initialPosition: 'explore' }),
  'explore, loading': view({
    initialPosition: 'explore',
    loadingServices: true,
    recent: [],
    recentLoading: true,
  }),
  'explore with an error': view({
    initialPosition: 'explore',
    recent: [],
    recentError: 'x',
    dataError: 'Connection interrupted. Check your rides before trying again.',
  }),
  'notice and banner': view({
    notice: <Notice mood="warn" text="1 future scheduled ride is waiting for dispatch." />,
    approvalBanner: <Notice mood="good" text="Your identity is verified." />,
  }),
} satisfies Looks;
