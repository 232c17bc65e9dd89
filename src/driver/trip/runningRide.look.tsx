import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakePoll } from '../../core/fakePoll';
import { opened } from '../../trip/chat/conversation';
import type { ConversationView } from '../../trip/chat/useConversation';
import { sampleRequest, sampleStop } from '../../trip/sampleRequest';
import { ago, ride, tracking } from '../../trip/sampleRide';
import { SosButton } from '../../ui/kits/driverTripKit';
import type { Looks } from '../../ui/look/Stage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { ClosedChatView } from './ClosedChatView';
import { DriverInProgress } from './DriverInProgress';
import { DriverTripActivePanel } from './DriverTripActivePanel';
import { DriverTripOptions } from './DriverTripOptions';
import { DriverTripSegmentedTabs } from './DriverTripSegmentedTabs';
import { DriverTripUpdatesWarning } from './DriverTripUpdatesWarning';
import { RideDetails } from './RideDetails';
import type { DriverSteps } from './useDriverSteps';
import type { RideTrip } from './useRideTrip';

const nothing = () => undefined;
const later = async () => undefined;
const running = { ...ride, job_status: 'IN_PROGRESS' as const };
const trip = (changes: Partial<RideTrip> = {}): RideTrip => ({
  api: { request: later } as unknown as ApiClient,
  role: 'driver',
  active: true,
  job: running,
  stops: [],
  detail: { job: running, stops: [] },
  trip: fakePoll({ updatedAt: Date.now() - 30_000 }),
  action: { busy: false, error: '', run: later, setError: nothing },
  tracking,
  stale: false,
  blocked: false,
  refresh: later,
  expectCompletion: nothing,
  conversationChanged: true,
  riderName: tracking.data?.contact?.name,
  plate: 'JR 45 KL GP',
  onCall: nothing,
  onMessage: nothing,
  unread: 0,
  chatOpen: false,
  onChatClose: nothing,
  onSafety: nothing,
  safetyOpen: false,
  onSafetyClose: nothing,
  release: undefined,
  onTerminated: later,
  ...changes,
});
const chat: ConversationView = {
  ...opened,
  live: true,
  hasRead: true,
  busy: false,
  troubled: false,
  failed: false,
  reading: false,
  onDraft: nothing,
  onSend: nothing,
  onEarlier: nothing,
  onRefresh: nothing,
};
const written = [
  { sender: 'self' as const, body: 'I’ve arrived' },
  {
    sender: 'other' as const,
    body: 'Coming. Please drop me at the back gate, the front one is closed at night.',
  },
].map((message, at) => ({
  ...message,
  id: `${at}`,
  client_id: '',
  sequence: `${at + 1}`,
  created_at: `2026-07-01T08:0${at}:00Z`,
}));
const step = async () => true;
const steps: DriverSteps = {
  stop: undefined,
  canComplete: true,
  fare: 19_250,
  fareError: '',
  setOut: step,
  arrive: step,
  verifyPin: step,
  start: step,
  arriveAtStop: step,
  leaveStop: step,
  complete: step,
};
const stop = {
  id: 's1',
  position: 1,
  lat: -26.2,
  lng: 28,
  address: 'Zone 7, Meadowlands, Soweto',
  stop_status: 'ARRIVED',
  arrived_at: ago(75),
};
const asked = {
  ...sampleStop,
  route_change_status: 'PENDING',
  requested_by_user_id: 'rider',
  requester_confirmed_at: ago(5),
  expires_at: ago(-3600),
};
const asks = async () => ({ ok: true, job_id: ride.id, route_changes: [asked] });
const panel = {
  job: running,
  tracking,
  request: sampleRequest,
  onStops: nothing,
  onOptions: nothing,
  onReturnToMap: nothing,
};
const sheet = (content: ReactNode) => (
  <View style={{ padding: 18, gap: 14, backgroundColor: '#FFFFFF' }}>{content}</View>
);

export default {
  running: <DriverInProgress ride={trip()} steps={steps} onBack={nothing} />,
  'running, at a stop': (
    <DriverInProgress ride={trip({ stops: [stop] })} steps={{ ...steps, stop }} onBack={nothing} />
  ),
  'running, the rider asks for a stop': (
    <DriverInProgress
      ride={trip({ api: { request: asks } as unknown as ApiClient })}
      steps={steps}
      onBack={nothing}
    />
  ),
  'running, stale': (
    <DriverInProgress ride={trip({ stale: true, blocked: true })} steps={steps} onBack={nothing} />
  ),
  options: sheet(
    <DriverTripOptions
      ride={trip()}
      error=""
      onBack={nothing}
      onStops={nothing}
      onNavigate={nothing}
      onHelp={nothing}
    />,
  ),
  'panel, trip': sheet(
    <>
      <DriverTripSegmentedTabs tab="trip" onTab={nothing} />
      <DriverTripActivePanel
        {...panel}
        tab="trip"
        request={{ ...sampleRequest, asked: true, change: sampleStop }}
        riderName="Naledi"
        onCall={nothing}
      />
    </>,
  ),
  'panel, own request': sheet(
    <DriverTripActivePanel {...panel} tab="trip" request={{ ...sampleRequest, change: sampleStop }} />,
  ),
  'panel, preferences': sheet(<DriverTripActivePanel {...panel} tab="preferences" />),
  'message during the ride': (
    <HelpContext value={<SosButton onPress={nothing} />}>
      <ClosedChatView chat={chat} error="" onCall={nothing} onBack={nothing} />
    </HelpContext>
  ),
  'messages from before the ride': (
    <HelpContext value={<SosButton onPress={nothing} />}>
      <ClosedChatView chat={{ ...chat, history: written }} error="" onCall={nothing} onBack={nothing} />
    </HelpContext>
  ),
  warning: sheet(<DriverTripUpdatesWarning lastUpdatedAt={0} loading={false} onRetry={nothing} />),
  'other, paid': (
    <RideDetails
      ride={trip({
        job: { ...ride, job_status: 'PAYMENT_CAPTURED', final_total_cents: 19_250 },
        stops: [stop],
      })}
      header={null}
      onBack={nothing}
    />
  ),
  'other, searching': (
    <RideDetails ride={trip({ job: { ...ride, job_status: 'SEARCHING' } })} header={null} onBack={nothing} />
  ),
} satisfies Looks;
