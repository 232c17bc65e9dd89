import { View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import type { DutySnapshot } from '../duty/dutySnapshot';
import { DriverHomeView, type DriverHomeViewProps } from './DriverHomeView';
import { DrivingTimeAlert, DrivingTimeDetails } from './DrivingTimeOverlays';

const press = () => undefined;
const base: DriverHomeViewProps = {
  map: () => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />,
  header: <HomeHeader role="driver" onProfile={press} />,
  online: true,
  confirmed: true,
  canToggle: true,
  busy: false,
  onToggle: async () => undefined,
  warning: '',
  onRetry: press,
  notice: '',
  alert: '',
  locating: false,
  onRecenter: press,
  destination: undefined,
  noOffers: true,
  onTurnOff: press,
  onDestination: press,
  onPreferences: press,
  earningsCents: 84250,
  onEarnings: press,
  insights: {
    rating: { average: 4.8 },
    scheduled_rides: { items: [1, 2, 3], has_more: false },
    activity: { completed_trips: 7 },
  },
  onlineTime: '3h 07m',
  onImmersive: press,
  onPage: press,
  activeRide: null,
  onRide: press,
};
const look = (change: Partial<DriverHomeViewProps>) => <DriverHomeView {...base} {...change} />;
const drivingTime = (left: number, duty = {}) => ({
  snapshot: {
    runtime: { seconds_until_fatigue_limit: left, max_online_hours: 12, mandatory_break_hours: 8 },
    duty,
  } as DutySnapshot,
  receivedAt: 1,
  popup: true,
  detailsOpen: false,
  dismiss: press,
  viewDetails: press,
  closeDetails: press,
});
const lastHours = drivingTime(4520);
const point = { lat: -25.7, lng: 28.2, address: '4 Protea Road' };
const destination = {
  active: { mode: 'AUTO_HOME', label: 'Home, 4 Protea Road', point },
  remaining_seconds: 1700,
};
export default {
  online: look({}),
  checking: look({ online: false, confirmed: false, canToggle: false, busy: true, earningsCents: undefined }),
  offline: look({ online: false }),
  'view-request': look({ onRecall: press, noOffers: false }),
  'last-hours': look({
    drivingTime: lastHours,
  }),
  'limit reached': look({ initialPosition: 'immersive', drivingTime: drivingTime(0) }),
  'driving-time alert': <DrivingTimeAlert value={lastHours} />,
  'driving-time details': <DrivingTimeDetails value={lastHours} />,
  'driving-time details, limit reached': <DrivingTimeDetails value={drivingTime(0)} />,
  'active-ride': look({
    activeRide: 'j1',
    notice: 'New requests will stop after you finish the current ride. Your ride continues.',
  }),
  destination: look({ destination }),
  // Between the bars of a small phone, the way to turn it off is still there.
  'destination, short': <View style={{ height: 580 }}>{look({ destination })}</View>,
  trouble: look({
    busy: true,
    canToggle: false,
    warning: 'Your connection was interrupted. Check your connection and try again.',
    alert: 'Could not find your location. Check location permissions and retry.',
  }),
  expanded: look({ initialPosition: 'expanded' }),
  'expanded-trouble': look({
    initialPosition: 'expanded',
    insights: undefined,
    warning: 'Home details unavailable.',
  }),
  immersive: look({ initialPosition: 'immersive' }),
  'immersive, with a ride': look({ initialPosition: 'immersive', activeRide: 'j1' }),
} satisfies Looks;
