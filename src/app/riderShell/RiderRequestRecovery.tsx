import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { MatchingPulse } from '../../rider/pickup/MatchingPulse';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PickupButton } from '../../ui/kits/pickupKit';
import { useBack } from '../../ui/layers/useBack';
import { FootedPage } from '../../ui/page/FootedPage';

type Props = {
  sending: boolean;
  /** The service didn't take the request when it was last sent. */
  refused?: boolean;
  busy: boolean;
  error: string;
  /** It is what the rider sees now. */
  active: boolean;
  onFind: () => void;
  onRetry: () => void;
  onBack: () => void;
  onImmersiveChange?: (immersive: boolean) => void;
  /** A control of the request's own, below the buttons */
  extra?: ReactNode;
};

/** Has the screen to itself while a ride request is on its way, or its outcome in doubt. */
export function RiderRequestRecovery({ sending, refused, busy, error, active, extra, ...props }: Props) {
  const tell = useEffectEvent((immersive: boolean) => props.onImmersiveChange?.(immersive));
  useEffect(() => {
    if (!active) return;
    tell(true);
    return () => tell(false);
  }, [active]);
  useBack(() => {
    if (!active) return false;
    if (!sending && !busy) props.onBack();
  });

  return (
    <FootedPage
      top={
        <View style={styles.top}>
          <PickupButton
            title="Back to my rides"
            icon="back"
            disabled={busy || sending}
            onPress={props.onBack}
          />
        </View>
      }
      footer={
        sending ? null : (
          <>
            <PickupButton title="Find my booking" primary disabled={busy} onPress={props.onFind} />
            <PickupButton
              title="Retry the same saved booking"
              disabled={busy}
              final
              onPress={props.onRetry}
            />
            {extra}
          </>
        )
      }
    >
      <MatchingPulse small={!sending} />
      <Txt as="title" header center>
        {sending ? 'Requesting your ride…' : 'Check your saved request'}
      </Txt>
      <Txt muted center live>
        {sending
          ? 'Please wait while your request is checked. Driver details appear only after acceptance.'
          : refused
            ? 'Your request was not accepted. “Find my booking” checks your rides once more. If there is none, you can plan again.'
            : 'Your request is saved on this phone. Its result has not been confirmed. Check for the existing booking before trying again.'}
      </Txt>
      {error ? <Notice mood="bad" text={error} /> : null}
      <Notice text="This screen does not create another booking. Retrying uses the same saved request and reference." />
      <View style={styles.foot}>
        <Icon name="shield" size={20} color={tones.journey.muted} />
        <Txt as="small" muted style={styles.words}>
          Leaving this screen does not cancel a request. Keep the saved request until its result is known.
        </Txt>
      </View>
    </FootedPage>
  );
}

const styles = StyleSheet.create({
  top: { alignItems: 'flex-start', paddingTop: space.s, paddingHorizontal: space.l },
  foot: { flexDirection: 'row', gap: space.m },
  words: { flex: 1 },
});
