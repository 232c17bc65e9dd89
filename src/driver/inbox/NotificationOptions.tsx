import { StyleSheet } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { H } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/page/Scroll';
import type { DriverNotification } from './notification';

type Props = {
  item: DriverNotification | null;
  error: string;
  onRead: (item: DriverNotification) => void;
  onDelete: (item: DriverNotification) => void;
  onClose: () => void;
};

export const NotificationOptions = ({ item, error, onRead, onDelete, onClose }: Props) => (
  <Layer kind="sheet" label="Notification Options" open={item !== null} onClose={onClose}>
    {item ? (
      <Scroll contentContainerStyle={styles.sheet}>
        <H text="Notification Options" />
        <Txt muted>{item.title}</Txt>
        {item.read ? null : <LinkRow icon="check" label="Mark as Read" onPress={() => onRead(item)} />}
        <LinkRow danger icon="trash" label="Delete Notification" final onPress={() => onDelete(item)} />
        <Notice mood="bad" icon="alert" text={error} />
        <DriverAction title="Close" secondary onPress={onClose} />
        <Txt as="small" muted>
          Deleting this message removes it from your list. It does not undo the account update or resolve a
          safety check-in.
        </Txt>
      </Scroll>
    ) : null}
  </Layer>
);

const styles = StyleSheet.create({ sheet: { padding: space.xl, gap: space.m } });
