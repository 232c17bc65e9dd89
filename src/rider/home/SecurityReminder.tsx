import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import type { HomeSecurityNotice } from './homeSecurityNotice';

type Props = { notice: HomeSecurityNotice; onOpen: () => void; onDismiss: () => void };

export const SecurityReminder = ({ notice: { title, body, action }, onOpen, onDismiss }: Props) => (
  <View style={styles.card}>
    <Press label={action} onPress={onOpen} style={styles.notice}>
      <Icon name="shield" size={22} color={tones.rider.accent} />
      <View style={styles.words}>
        <Txt as="value">{title}</Txt>
        <Txt as="small" muted>
          {body}
        </Txt>
        <Txt as="value" color={tones.rider.accent}>
          {action}
        </Txt>
      </View>
    </Press>
    <IconButton
      label="Dismiss account notice for this session"
      icon="close"
      size={18}
      color={tones.rider.muted}
      onPress={onDismiss}
    />
  </View>
);

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: tones.rider.line,
  },
  notice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.m,
    paddingLeft: space.m,
  },
  words: { flex: 1, gap: 2 },
});
