import { use } from 'react';
import { chatTexts, closedChat } from '../../trip/chat/chatTexts';
import { Notice } from '../../ui/base/Notice';
import { Problem, TripButton } from '../../ui/kits/driverTripKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { TopBar } from '../../ui/page/TopBar';

type Props = { error: string; onCall?: () => void; onBack: () => void };

/** During the ride nothing can be written: the driver reads so before they type, at the wheel. */
export const ClosedChatView = ({ error, onCall, onBack }: Props) => (
  <FootedPage
    top={
      <TopBar
        line
        title={chatTexts.driver.title}
        backLabel="Back to trip"
        right={use(HelpContext)}
        onBack={onBack}
      />
    }
  >
    <Notice text={closedChat} />
    <TripButton title="Call rider" icon="phone" disabled={!onCall} onPress={() => onCall?.()} />
    <Problem text={error} />
  </FootedPage>
);
