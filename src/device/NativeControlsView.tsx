import { View } from 'react-native';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { Button, Card, Copy, Heading, styles } from '../ui/kits/riderKit';
import type { TrackingStatus } from './driverBackground';
import type { NotificationStatus } from './pushRegistration';

export type DeviceNotice = { mood: 'bad' | 'info'; text: string };

type Props = {
  /** Left out in the rider's app. */
  location?: Pick<TrackingStatus, 'enabled' | 'running'>;
  notifications: NotificationStatus;
  busy: boolean;
  notice: DeviceNotice;
  onLocation: () => void;
  onNotifications: () => void;
  onTest: () => void;
};

export function NativeControlsView({
  location,
  notifications,
  busy,
  notice,
  onLocation,
  onNotifications,
  onTest,
}: Props) {
  const { registered, permission } = notifications;
  return (
    <View style={{ gap: 16 }}>
      {location && (
        <Card>
          <Heading>Location while on duty</Heading>
          <Copy>
            Allow VURO Driver to share your location while the screen is locked or another app is open.
            Tracking follows your online duty session and stops when you go offline.
          </Copy>
          <Txt live style={styles.muted}>
            {location.running
              ? 'Background location is running.'
              : location.enabled
                ? 'Background location is enabled. It runs while you are online.'
                : 'Keep Driver open until background location is enabled.'}
          </Txt>
          <Button
            secondary
            title={location.enabled ? 'Check background location' : 'Enable background location'}
            disabled={busy}
            onPress={onLocation}
          />
        </Card>
      )}
      <Card>
        <Heading>Ride notifications</Heading>
        <Copy>
          Receive ride updates when VURO is in the background. Tap an alert to open the current ride or offer.
          Android controls alert sounds and banners.
        </Copy>
        <Txt live style={styles.muted}>
          {registered && permission
            ? 'This phone is registered for ride alerts.'
            : 'Enable notifications on this phone.'}
        </Txt>
        <Notice {...notice} />
        <Button
          secondary
          title={registered ? 'Refresh notification registration' : 'Enable notifications'}
          disabled={busy}
          onPress={onNotifications}
        />
        {registered && <Button secondary title="Send test notification" disabled={busy} onPress={onTest} />}
      </Card>
    </View>
  );
}
