import type { Looks } from '../../ui/look/Stage';
import { DriverSupportView } from './DriverSupportView';
import type { DriverSupportCase, DriverSupportMessage } from './driverCase';

const press = () => undefined;
const about = (id: string, more: Partial<DriverSupportCase> = {}): DriverSupportCase => ({
  id,
  topic: 'DRIVER_TRIP',
  status: 'OPEN',
  created_at: '2026-07-01T08:00:00Z',
  ...more,
});
const said = (id: string, author_role: string, body: string): DriverSupportMessage => ({
  id,
  author_role,
  body,
});
const messages = [
  said('1', 'DRIVER', 'The rider left a phone in the car. Where can I hand it in?'),
  said('2', 'SAFETY_AGENT', 'Thank you. Please keep it switched on; we have told the rider.'),
  said('3', 'SYSTEM', 'The support team waits for your reply.'),
  said('4', 'DRIVER', 'I am near the station until four o’clock, then I drive home.'),
];

const desk = (state: Partial<Parameters<typeof DriverSupportView>[0]> = {}) => (
  <DriverSupportView
    topic="DRIVER_TRIP"
    cases={[]}
    open={null}
    draft=""
    reading={false}
    opening={false}
    sending=""
    failed={null}
    onBack={press}
    onOpen={press}
    onNew={press}
    onDraft={press}
    onSend={press}
    onRefresh={press}
    {...state}
  />
);

export default {
  first: desk({ reading: true }),
  list: desk({
    cases: [about('1'), about('2', { status: 'AWAITING_DRIVER_RESPONSE' }), about('3', { status: 'CLOSED' })],
    failed: 'list',
  }),
  conversation: desk({ open: { case: about('1'), messages }, draft: 'I can wait until half past four.' }),
  'not sent': desk({ open: { case: about('1'), messages }, draft: 'I can wait a little.', failed: 'send' }),
  closed: desk({ open: { case: about('1', { status: 'CLOSED' }), messages } }),
} satisfies Looks;
