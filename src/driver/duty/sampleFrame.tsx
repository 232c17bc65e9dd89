import { View } from 'react-native';
import type { OfferFrameProps } from './OfferFrame';

const press = () => undefined;

/** What stands around every offer, for pictures. */
export const sampleFrame: OfferFrameProps = {
  map: () => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />,
  secondsLeft: 24,
  shareLeft: 0.8,
  answering: undefined,
  disabled: false,
  acceptDisabled: false,
  error: '',
  cash: 0,
  onAccept: press,
  onDecline: press,
  onHide: press,
};
