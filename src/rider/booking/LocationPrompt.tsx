import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { PlanButton } from '../../ui/kits/planKit';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/page/Scroll';

type Props = {
  open: boolean;
  locating: boolean;
  onLocate: () => void;
  onManual: () => void;
  onClose: () => void;
};

/** Asks for the position before the phone does, and says what for. */
export const LocationPrompt = ({ open, onClose, ...choice }: Props) => (
  <Layer kind="sheet" open={open} label="Let’s find your pickup" onClose={onClose}>
    <LocationQuestion onClose={onClose} {...choice} />
  </Layer>
);

export const LocationQuestion = ({ locating, onLocate, onManual, onClose }: Omit<Props, 'open'>) => (
  <Scroll contentContainerStyle={{ alignItems: 'center', gap: space.m, padding: space.xl }}>
    <IconTile icon="pin" size={64} />
    <Txt as="title" header center>
      Let’s find your pickup
    </Txt>
    <Txt center>Use your location to help position your pickup. You can also choose a pickup yourself.</Txt>
    <Txt as="small" muted center>
      Location is used while you’re using the app. You can continue without allowing access.
    </Txt>
    <View style={{ alignSelf: 'stretch', gap: space.s, paddingTop: space.s }}>
      <PlanButton
        title={locating ? 'Finding your location…' : 'Use my location'}
        disabled={locating}
        onPress={onLocate}
      />
      <PlanButton secondary title="Choose pickup manually" disabled={locating} onPress={onManual} />
      <PlanButton secondary title="Not now" disabled={locating} onPress={onClose} />
    </View>
  </Scroll>
);
