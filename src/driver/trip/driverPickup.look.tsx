import { View } from 'react-native';
import { ride } from '../../trip/sampleRide';
import { Notice } from '../../ui/base/Notice';
import { TripButton } from '../../ui/kits/driverTripKit';
import type { Looks } from '../../ui/look/Stage';
import { DriverPickupChecksView } from './DriverPickupChecksView';
import { DriverPickupDetailsView } from './DriverPickupDetailsView';
import { DriverPickupView } from './DriverPickupView';
import { DriverRiderPhotoView } from './DriverRiderPhotoView';

const nothing = () => undefined;
const rider = 'Nkosinathi-Johannes van der Westhuizen';

const portrait = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="98" height="98"><path fill="#C58" d="M0 0h98v98H0z"/></svg>',
)}`;

const pickup = {
  title: 'On the way to pickup',
  photo: <DriverRiderPhotoView compact riderName={rider} state="loading" />,
  map: (height: number) => <View style={{ height, backgroundColor: '#D9E4EE' }} />,
  pickup: ride.pickup_address ?? '',
  primaryTitle: 'I’ve arrived',
  disabled: false,
  busy: false,
  canCall: true,
  conversationPreference: 'Quiet ride',
  musicPreference: 'Amapiano, not too loud',
  etaLabel: '8 min away',
  onBack: nothing,
  onSafety: nothing,
  onCall: nothing,
  onMessage: nothing,
  onNavigate: nothing,
  onDetails: nothing,
  onPrimary: nothing,
};
const notice = (
  <Notice mood="bad" text="Trip status needs refreshing before taking another action.">
    <TripButton title="Refresh pickup" onPress={nothing} />
  </Notice>
);
const checks = {
  job: ride,
  riderName: rider,
  plate: 'JR 45 KL GP',
  pin: '12',
  verified: false,
  vehicleChecked: true,
  nameChecked: false,
  riderReady: false,
  disabled: false,
  busy: false,
  error: '',
  onBack: nothing,
  onSafety: nothing,
  onHelp: nothing,
  onPinChange: nothing,
  onVerify: nothing,
  onStart: nothing,
  onVehicle: nothing,
  onName: nothing,
  onReady: nothing,
};
const details = { job: ride, onBack: nothing, onSafety: nothing, onCall: nothing, onMessage: nothing };

export default {
  pickup: <DriverPickupView {...pickup} />,
  'pickup, the rider wrote': <DriverPickupView {...pickup} unread={2} />,
  'pickup, busy': <DriverPickupView {...pickup} busy disabled />,
  'pickup, stale': (
    <DriverPickupView
      {...pickup}
      title="At your rider’s pickup"
      primaryTitle="Pickup checks"
      disabled
      canCall={false}
      etaLabel=""
      notice={notice}
    />
  ),
  details: (
    <DriverPickupDetailsView
      {...details}
      riderName={rider}
      plate="JR 45 KL GP"
      waitingLabel="2:05 at pickup"
      unread={1}
      canCall
      onCancel={nothing}
    />
  ),
  'details, little known': (
    <DriverPickupDetailsView {...details} job={{ id: 'j1', job_status: 'DRIVER_EN_ROUTE', stops: [] }} />
  ),
  'rider, photo': (
    <DriverRiderPhotoView state="shown" address={portrait} riderName={rider} etaLabel="8 min away" />
  ),
  'rider, no photo': <DriverRiderPhotoView state="failed" />,
  'rider, loading': <DriverRiderPhotoView state="loading" pickup={false} />,
  checks: <DriverPickupChecksView {...checks} onMessage={nothing} unread={1} />,
  'checks, wrong PIN': (
    <DriverPickupChecksView
      {...checks}
      pin=""
      plate={null}
      error="That PIN is not right. Ask the rider again."
    />
  ),
  'checks, done': <DriverPickupChecksView {...checks} verified nameChecked riderReady />,
} satisfies Looks;
