import type { ReactNode } from 'react';
import { RefreshControl, StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { dateZA, timeZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel, VURO_BLUE } from '../../ui/kits/driverKit';
import { FootedScroll } from '../../ui/page/Foot';
import { TextLink } from '../../ui/TextLink';
import type { InboxMessage } from './inboxMessages';

export type InboxPageProps = {
  header?: ReactNode;
  /** Why something that the driver did here failed. */
  error: string;
  loading: boolean;
  onRefresh: () => void;
};
type Props = InboxPageProps & { message: InboxMessage; onBack: () => void; onFollow: () => void };

const actions: { readonly [kind: string]: string | undefined } = {
  SCHEDULED_RIDE: 'View scheduled ride',
  PAYOUT: 'View payout details',
  OFFER: 'View offer',
  HELP_CASE: 'Open support conversation',
  SAFETY_CASE: 'Open support conversation',
};

export function MessageView({ header, message, error, loading, onRefresh, onBack, onFollow }: Props) {
  const action = actions[message.target_kind ?? ''];
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.page}>
        {header}
        <FootedScroll
          footer={
            action || error ? (
              <>
                <Notice mood="bad" text={error} />
                {action ? <DriverAction title={action} onPress={onFollow} /> : null}
              </>
            ) : null
          }
          contentContainerStyle={styles.content}
          refreshControl={<RefreshControl refreshing={loading} onRefresh={onRefresh} />}
        >
          <View style={styles.back}>
            <TextLink title="‹ Inbox" onPress={onBack} />
          </View>
          <Txt as="title" header>
            Message
          </Txt>
          <DriverPanel>
            <Icon name={message.kind === 'SUPPORT' ? 'help' : 'calendar'} color={VURO_BLUE} />
            <Txt as="heading">{message.title}</Txt>
            <Txt as="small" muted>
              {`${dateZA(message.created_at)} · ${timeZA(message.created_at)}`}
            </Txt>
          </DriverPanel>
          <Txt selectable>{message.body}</Txt>
          {message.kind === 'UPDATES' ? (
            <DriverPanel blue>
              <Txt>
                This is an automated notification. Open the linked item to see its latest status. Replies
                belong in support conversations.
              </Txt>
            </DriverPanel>
          ) : null}
        </FootedScroll>
      </View>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.page },
  content: { gap: space.l, padding: space.l },
  back: { alignItems: 'flex-start', marginBottom: -space.s },
});
