/*
 * Draws the chat view in the states it can be in, without a backend or the hook behind it. Each
 * state starts from an opened conversation with a short history and quiet defaults, and names just
 * what differs.
 */
import { SosButton } from '../../ui/kits/driverTripKit';
import type { Looks } from '../../ui/look/Stage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { EmergencyButton } from '../EmergencyButton';
import type { TripMessage } from './chatMessages';
import { opened } from './conversation';
import { TripMessagesView } from './TripMessagesView';
import type { ConversationView } from './useConversation';

const press = () => undefined;
const sent = { client_id: '', assignment_driver_id: '', body: 'I’m at the pickup' };
/**
 * The number serves as id, place and minute. It must stay a single digit, as the minute is written
 * with a zero before it: 4 gives 08:04, but 10 would give 08:010.
 */
const said = (sender: TripMessage['sender'], body: string, at: number): TripMessage => ({
  id: `${at}`,
  client_id: '',
  sequence: `${at}`,
  sender,
  body,
  created_at: `2026-07-01T08:0${at}:00Z`,
});
const history = [
  said('other', 'I’m on my way', 1),
  said(
    'self',
    'Thanks! I’m next to the blue gate, opposite the pharmacy. The main entrance is closed today.',
    2,
  ),
  said('other', 'Blue gate, got it.', 3),
  said('self', 'I can see you', 4),
];

/**
 * The order of the props matters: the history replaces the empty one of an opened conversation,
 * and the given state comes last so that it wins. The role also picks the emergency button that
 * the view finds in its context.
 */
const chat = (state: Partial<ConversationView>, role: 'rider' | 'driver' = 'rider') => (
  <HelpContext value={role === 'rider' ? <EmergencyButton onPress={press} /> : <SosButton onPress={press} />}>
    <TripMessagesView
      {...opened}
      history={history}
      live
      hasRead
      busy={false}
      troubled={false}
      failed={false}
      reading={false}
      onDraft={press}
      onSend={press}
      onEarlier={press}
      onRefresh={press}
      role={role}
      onClose={press}
      {...state}
    />
  </HelpContext>
);

/**
 * The states have to agree in themselves, as nothing derives one value from another here. Where
 * live is false or an error is set, troubled is true, as the hook would have it; a pending message
 * keeps its text in the draft.
 */
export default {
  opening: chat({ history: [], hasRead: false, live: false, troubled: true, reading: true }),
  empty: chat({ history: [] }, 'driver'),
  writing: chat({ hasEarlier: true, draft: 'Which side of the road are you on?' }),
  sending: chat({ draft: sent.body, pending: sent, busy: true }),
  'not delivered': chat({
    draft: sent.body,
    pending: sent,
    troubled: true,
    error: 'Messages could not be confirmed. Check your connection and try again.',
  }),
  'connection lost': chat({ draft: 'Please wait', live: false, troubled: true }, 'driver'),
} satisfies Looks;
