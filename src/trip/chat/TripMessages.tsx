import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Layer } from '../../ui/layers/Layer';
import type { Sides } from './chatMessages';
import { chatTexts, TripMessagesView } from './TripMessagesView';
import { openConversation, useConversation } from './useConversation';

type Props = Sides & { visible: boolean; api: ApiClient; onClose: () => void };

/** The chat of a rider and the driver who is on the way, over the trip of either. */
export const TripMessages = (props: Props) => (
  // With another driver begins another conversation.
  <Chat key={[props.api.session?.user.id, props.jobId, props.driverId].join(':')} {...props} />
);

function Chat({ visible, api, onClose, ...sides }: Props) {
  // A message that is on its way when the page closes is there when it opens again, delivered or not.
  const [chat] = useState(openConversation);
  return (
    <Layer open={visible} label={chatTexts[sides.role].title} onClose={onClose}>
      <Conversation api={api} sides={sides} chat={chat} onClose={onClose} />
    </Layer>
  );
}

type ConversationProps = {
  api: ApiClient;
  sides: Sides;
  chat: ReturnType<typeof openConversation>;
  onClose: () => void;
};
function Conversation({ api, sides, chat, onClose }: ConversationProps) {
  return <TripMessagesView {...useConversation(api, sides, chat)} role={sides.role} onClose={onClose} />;
}
