import { StyleSheet } from 'react-native';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { Button, Card, Copy, colors, Heading } from '../ui/kits/riderKit';
import { InSight } from '../ui/page/InSight';
import type { PinKind } from './courierPins';

const texts: Readonly<Record<PinKind, { title: string; text: string; button: string }>> = {
  pickup: {
    title: 'Pickup PIN',
    text: 'Share the pickup PIN with the sender after checking the Driver, vehicle and parcel.',
    button: 'Get pickup PIN',
  },
  delivery: {
    title: 'Delivery PIN',
    text: 'Share the delivery PIN with the recipient. They should give it to the Driver when receiving the parcel.',
    button: 'Show delivery PIN',
  },
  return: {
    title: 'Return PIN',
    text: 'Share the return PIN with the sender only when the parcel is back at pickup.',
    button: 'Show return PIN',
  },
  breakdown: {
    title: 'Breakdown return PIN',
    text: 'Share this PIN with the sender only when the parcel is back at the original pickup. It confirms the parcel return only.',
    button: 'Show breakdown return PIN',
  },
};

type Props = {
  kind: PinKind;
  /** The digits while they may be seen, else nothing. */
  pin: string;
  /** The PIN that the booker passed on last has expired. */
  expired?: boolean;
  disabled: boolean;
  onAsk: () => void;
};

/** The PIN that the booker passes on, so that the parcel goes to the right person only. */
export function CourierPinCard({ kind, pin, expired = false, disabled, onAsk }: Props) {
  const { title, text, button } = texts[kind];
  return (
    <Card>
      <Heading>{title}</Heading>
      <Copy>{text}</Copy>
      {expired && !disabled ? (
        <Notice
          mood="warn"
          text="The PIN that you passed on has expired. Show the new one and pass it on again."
        />
      ) : null}
      {pin ? (
        <InSight>
          <Txt selectable center live grow={1.4} color={colors.green} style={styles.digits}>
            {pin}
          </Txt>
        </InSight>
      ) : null}
      {/* After too many wrong tries the driver needs another PIN than the one that still stands here. */}
      <Button
        title={pin ? 'Refresh PIN' : button}
        secondary={pin !== ''}
        disabled={disabled}
        onPress={onAsk}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  digits: { fontSize: 34, lineHeight: 44, fontWeight: '700', letterSpacing: 8 },
});
