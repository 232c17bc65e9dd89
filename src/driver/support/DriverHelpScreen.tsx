import { Linking } from 'react-native';
import { supportEmail } from '../../core/support';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

export const DriverHelpScreen = () => (
  <Empty icon="help" title="How can we help?" text={`Write to us at ${supportEmail}.`}>
    <Button
      title="Write an email"
      secondary
      onPress={() => void Linking.openURL(`mailto:${supportEmail}`).catch(() => undefined)}
    />
  </Empty>
);
