import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { Layer } from '../../ui/layers/Layer';
import type { Sides } from './chatMessages';
import { chatTexts } from './chatTexts';
import { TripMessagesView } from './TripMessagesView';
import { type ConversationView, openConversation, useConversation } from './useConversation';

type Props = Sides & {
  visible: boolean;
  api: ApiClient;
  /** Draws the conversation once nothing more can be written. */
  closed?: (chat: ConversationView) => ReactNode;
  onClose: () => void;
};

/** The chat of a rider and their driver. It lies over the trip's page. */
export const TripMessages = (props: Props) => (
  // When another driver takes the ride over, a new conversation begins.
  <Chat key={[props.api.session?.user.id, props.jobId, props.driverId].join(':')} {...props} />
);

function Chat({ visible, api, closed, onClose, ...sides }: Props) {
  // A message that is on its way when the page closes is there when it opens again, delivered or not.
  const [chat] = useState(openConversation);
  const { title } = chatTexts[sides.role];
  const say = useOutcome(title, { open: visible, ofRide: sides.jobId });
  return (
    <Layer open={visible} label={title} onClose={onClose}>
      <Conversation
        api={api}
        sides={sides}
        chat={chat}
        closed={closed}
        onFailure={(failure) => say(failure, { failed: true })}
        onClose={onClose}
      />
    </Layer>
  );
}

type ConversationProps = Pick<Props, 'api' | 'closed' | 'onClose'> & {
  sides: Sides;
  chat: ReturnType<typeof openConversation>;
  onFailure: (failure: string) => void;
};
function Conversation({ api, sides, chat, closed, onFailure, onClose }: ConversationProps) {
  const conversation = useConversation(api, sides, chat, onFailure);
  return closed ? (
    closed(conversation)
  ) : (
    <TripMessagesView {...conversation} role={sides.role} onClose={onClose} />
  );
}
