import { use } from 'react';
import { StyleSheet, View } from 'react-native';
import { chatTexts, closedChat, endedChat } from '../../trip/chat/chatTexts';
import { Messages } from '../../trip/chat/TripMessagesView';
import type { ConversationView } from '../../trip/chat/useConversation';
import { Notice } from '../../ui/base/Notice';
import { shared, space } from '../../ui/base/tokens';
import { Problem, TripButton } from '../../ui/kits/driverTripKit';
import { HelpContext } from '../../ui/page/PageBoundary';
import { TopBar } from '../../ui/page/TopBar';

type Props = { chat: ConversationView; error: string; onCall?: () => void; onBack: () => void };

/** During the ride nothing can be written: at the wheel the call comes first, and below it what the rider wrote last. */
export const ClosedChatView = ({ chat, error, onCall, onBack }: Props) => (
  <View style={styles.page}>
    <TopBar
      line
      title={chatTexts.driver.title}
      backLabel="Back to trip"
      right={use(HelpContext)}
      onBack={onBack}
    />
    <View style={styles.call}>
      <Notice text={chat.hasRead && chat.history.length === 0 ? closedChat : endedChat} />
      <TripButton primary title="Call rider" icon="phone" disabled={!onCall} onPress={() => onCall?.()} />
      <Problem text={error} />
    </View>
    <Messages {...chat} closed />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  call: { gap: space.l, padding: space.l, paddingBottom: 0 },
});
