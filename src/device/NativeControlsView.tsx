import { View } from 'react-native';
import { Box } from '../ui/base/Box';
import { type ButtonLook, KitButton } from '../ui/base/KitButton';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import type { TrackingStatus } from './driverBackground';
import type { NotificationStatus } from './pushRegistration';

const secondary: ButtonLook<never> = {
  plain: { fill: shared.white, ink: tones.rider.accent, border: tones.rider.line },
  radius: radius.m,
};

export type DeviceNotice = { mood: 'bad' | 'info'; text: string };

type Props = {
  /** Nothing in the rider's app. */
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
    <View style={{ gap: space.l }}>
      {location && (
        <Box>
          <Txt as="heading" header>
            Location while on duty
          </Txt>
          <Txt>
            Allow VURO Driver to share your location while the screen is locked or another app is open.
            Tracking follows your online duty session and stops when you go offline.
          </Txt>
          <Txt muted live>
            {location.running
              ? 'Background location is running.'
              : location.enabled
                ? 'Background location is enabled. It runs while you are online.'
                : 'Keep Driver open until background location is enabled.'}
          </Txt>
          <KitButton
            look={secondary}
            title={location.enabled ? 'Check background location' : 'Enable background location'}
            disabled={busy}
            onPress={onLocation}
          />
        </Box>
      )}
      <Box>
        <Txt as="heading" header>
          Ride notifications
        </Txt>
        <Txt>
          Receive ride updates when VURO is in the background. Tap an alert to open the current ride or offer.
          Android controls alert sounds and banners.
        </Txt>
        <Txt muted live>
          {registered && permission
            ? 'This phone is registered for ride alerts.'
            : 'Enable notifications on this phone.'}
        </Txt>
        <Notice {...notice} />
        <KitButton
          look={secondary}
          title={registered ? 'Refresh notification registration' : 'Enable notifications'}
          disabled={busy}
          onPress={onNotifications}
        />
        {registered && (
          <KitButton look={secondary} title="Send test notification" disabled={busy} onPress={onTest} />
        )}
      </Box>
    </View>
  );
}
