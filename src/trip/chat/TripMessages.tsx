import type { ApiClient } from '../../core/apiClient';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import type { Sides } from './chatMessages';
import { chatTexts, TripMessagesView } from './TripMessagesView';
import { useConversation } from './useConversation';

type Props = Sides & { visible: boolean; api: ApiClient; onClose: () => void };

/** The chat of a rider and the driver who is on the way, over the trip of either. */
export const TripMessages = ({ visible, api, onClose, ...sides }: Props) => (
  <Layer open={visible} label={chatTexts[sides.role].title} onClose={onClose}>
    <Conversation
      // With another driver begins another conversation.
      key={[api.session?.user.id, sides.jobId, sides.driverId].join(':')}
      api={api}
      sides={sides}
      onClose={onClose}
    />
  </Layer>
);

type ConversationProps = { api: ApiClient; sides: Sides; onClose: () => void };
function Conversation({ api, sides, onClose }: ConversationProps) {
  const chat = useConversation(api, sides);
  const close = () => {
    if (!chat.busy) onClose();
  };
  useBack(close);
  return <TripMessagesView {...chat} role={sides.role} onClose={close} />;
}
