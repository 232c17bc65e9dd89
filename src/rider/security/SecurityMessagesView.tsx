import { StyleSheet, View } from 'react-native';
import { approvalTitle } from '../../core/records/approval';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { southAfrican } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import type { MessagesPage } from './securityMessages';

type Props = MessagesPage & {
  onSelect: (id: string) => void;
  onRetry: () => void;
  onMore: (next: number) => void;
  onBack: () => void;
  onMap: () => void;
};

const dayOf = southAfrican({ day: 'numeric', month: 'long', year: 'numeric' });

/** The rider's messages, or the one that was opened. */
export function SecurityMessagesView({ selected, arrived, messages, next, busy, error, ...act }: Props) {
  const empty = !selected && !busy && !error && messages.length === 0;
  return (
    <FootedPage
      top={<TopBar title="Messages" centred onBack={act.onBack} />}
      footer={
        <>
          <ErrorNotice message={error} />
          {error ? <Button title="Try again" disabled={busy} onPress={act.onRetry} /> : null}
          <Button title="Back to map" secondary={error !== ''} onPress={act.onMap} />
        </>
      }
    >
      {selected && arrived ? <ApprovalMessage /> : null}
      {busy && !arrived ? <Loading /> : null}
      {empty ? (
        <Txt muted center>
          No messages yet.
        </Txt>
      ) : null}
      {selected ? null : (
        <View>
          {messages.map(({ id, approved_at, read_at }, at) => (
            <Row
              key={id}
              title={approvalTitle}
              detail={`${dayOf.format(new Date(approved_at))}${read_at ? '' : ' · Unread'}`}
              look={{ title: { fontWeight: read_at ? '400' : '700' } }}
              lead={<Icon name="shield" color={tones.rider.accent} />}
              end={<Icon name="chevron" size={18} color={tones.rider.muted} />}
              last={at === messages.length - 1}
              onPress={() => act.onSelect(id)}
            />
          ))}
        </View>
      )}
      {!selected && next !== null ? (
        <Button title="Load more" secondary disabled={busy} onPress={() => act.onMore(next)} />
      ) : null}
    </FootedPage>
  );
}

/** Every approval reads the same. */
const ApprovalMessage = () => (
  <View style={styles.message}>
    <IconTile icon="shield" size={96} color={shared.good.ink} fill={shared.good.fill} />
    <Txt as="title" header center>
      {approvalTitle}
    </Txt>
    <Txt center>Your identity verification is complete.</Txt>
    <View style={styles.unlocked}>
      {['Night rides unlocked', 'Trips beyond 10 rides unlocked'].map((text) => (
        <View key={text} style={styles.line}>
          <Icon name="check" color={shared.good.ink} />
          <Txt as="value" style={styles.words}>
            {text}
          </Txt>
        </View>
      ))}
    </View>
    <Txt muted center>
      Your Security Check has been approved. You're ready to keep riding.
    </Txt>
  </View>
);

const styles = StyleSheet.create({
  message: { alignItems: 'center', gap: space.l, paddingVertical: space.xl },
  unlocked: { alignSelf: 'stretch', gap: space.m, padding: space.l },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  words: { flexShrink: 1 },
});
