import { StyleSheet, View } from 'react-native';
import { categoryUi } from '../../device/driverNoticeCentre';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { dateZA, timeZA } from '../../ui/formats/times';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { BackLink } from '../../ui/page/BackLink';
import { Foot } from '../../ui/page/Foot';
import { InSight } from '../../ui/page/InSight';
import { actionOf, type DriverNotification } from './notification';

type Props = { item: DriverNotification; error: string; onBack: () => void; onFollow: () => void };

/** One notification in full. */
export function NotificationPage({ item, error, onBack, onFollow }: Props) {
  const { icon, name } = categoryUi[item.category ?? ''] ?? categoryUi.SYSTEM;
  const action = actionOf(item);
  return (
    <>
      <InSight>
        <View style={styles.back}>
          <BackLink title="Back to Notifications" onPress={onBack} />
        </View>
      </InSight>
      <TitledCard icon={icon} title={name}>
        <Txt as="title">{item.title}</Txt>
        <Txt muted>{`${dateZA(item.created_at)} · ${timeZA(item.created_at)} · Read`}</Txt>
        <Txt selectable>{item.body}</Txt>
      </TitledCard>
      <Info text="Opening this message marks it as read. It does not complete or cancel the underlying task." />
      {action ? (
        <Foot>
          <Notice mood="bad" icon="alert" text={error} />
          <DriverAction title={action} onPress={onFollow} />
        </Foot>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ back: { alignItems: 'flex-start' } });
