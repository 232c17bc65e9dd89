import { useEffect, useEffectEvent, useRef } from 'react';
import { type HostInstance, StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { pickupViewStyles as colours, PickupButton } from '../../ui/kits/pickupKit';
import { useReveal } from '../../ui/page/Scroll';

type Props = {
  /** The digits while they may be seen, else nothing. */
  pin: string;
  /** The time of day until which the PIN holds. */
  expires: string;
  verified: boolean;
  /** The card hasn't paid yet, and before that no ride starts. */
  unpaid?: boolean;
  notice: string;
  busy?: boolean;
  disabled?: boolean;
  /** The rider has asked for a PIN before. */
  issued?: boolean;
  onGenerate: () => void;
  /** After a lost answer, this checks what became of the last PIN; only then can the rider ask for a new one. */
  onRefresh?: () => void;
  actionInFooter?: boolean;
};

/** The digits that the rider reads out to start the ride. */
export const PickupPinCard = ({
  pin,
  expires,
  verified,
  unpaid = false,
  notice,
  actionInFooter = false,
  ...action
}: Props) => (
  <View style={styles.card}>
    <View style={styles.head}>
      <Icon name="shield" size={24} color={tones.journey.accent} />
      <Txt as="heading" header color={colours.ink} style={styles.title}>
        {verified ? 'Pickup PIN verified' : 'Your pickup PIN'}
      </Txt>
    </View>
    <Txt color={colours.ink}>
      {verified
        ? unpaid
          ? 'Your driver can start the ride once your card payment is confirmed.'
          : 'Your driver can now start the ride.'
        : 'Share only when you are ready to start with the correct driver and vehicle.'}
    </Txt>
    {pin && !verified ? <Digits pin={pin} expires={expires} /> : null}
    {notice ? (
      <Txt alert color={colours.ink}>
        {notice}
      </Txt>
    ) : null}
    {verified || actionInFooter ? null : <Action {...action} />}
  </View>
);

function Digits({ pin, expires }: { pin: string; expires: string }) {
  // On a small phone the digits would lie below the edge of the panel, so it scrolls to them.
  const box = useRef<HostInstance>(null);
  const reveal = useEffectEvent(useReveal());
  useEffect(() => {
    reveal(box.current);
    return () => reveal(null);
  }, []);
  return (
    <View ref={box} style={styles.shown}>
      <View accessible role="img" aria-label={`Pickup PIN ${[...pin].join(' ')}`} style={styles.digits}>
        {[...pin].map((digit, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a digit is known by its place
          <View key={at} style={styles.digit}>
            <Txt center color={colours.ink} style={styles.number}>
              {digit}
            </Txt>
          </View>
        ))}
      </View>
      <Txt center color={tones.journey.accent} style={styles.waiting}>
        Waiting for driver to verify PIN
      </Txt>
      {expires ? (
        <Txt as="small" center color={colours.ink}>
          {`Expires ${expires} SAST. Kept on this screen only.`}
        </Txt>
      ) : null}
    </View>
  );
}

type ActionProps = Pick<Props, 'busy' | 'disabled' | 'issued' | 'onGenerate' | 'onRefresh'>;
const Action = ({ busy = false, disabled = false, issued = false, onGenerate, onRefresh }: ActionProps) =>
  onRefresh ? (
    <PickupButton title="Check pickup status" disabled={busy} onPress={onRefresh} />
  ) : (
    <PickupButton
      title={busy ? 'Getting your PIN…' : issued ? 'Generate a new PIN' : 'Get my ride PIN'}
      disabled={disabled || busy}
      onPress={onGenerate}
    />
  );

const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 14,
    borderWidth: 1,
    borderColor: '#C9DDFB',
    borderRadius: 14,
    backgroundColor: shared.info.fill,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1, fontWeight: '600' },
  shown: { gap: 10 },
  digits: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  digit: {
    minWidth: 30,
    minHeight: 47,
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderRadius: 8,
    backgroundColor: shared.white,
  },
  number: { fontSize: 28, lineHeight: 36, fontWeight: '600' },
  waiting: { fontWeight: '600' },
});
