import { StyleSheet } from 'react-native';
import { Field } from '../../ui/base/Field';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { SosButton, TripButton } from '../../ui/kits/driverTripKit';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import type { Checkin, CheckinPhase } from './checkin';
import { signalCopy } from './dezoRuvov';
import { RouteArt } from './safetyKit';

type Props = {
  checkin: Checkin;
  phase: CheckinPhase;
  pin: string;
  busy: boolean;
  error: string;
  onPin: (pin: string) => void;
  onConfirm: () => void;
  onReturn: () => void;
  onSafety: () => void;
};

export const CheckinView = (props: Props) => (
  <ToneProvider value={tones.driver}>
    {props.phase === 'resolved' || props.phase === 'received' ? (
      <Outcome {...props} />
    ) : (
      <Question {...props} />
    )}
  </ToneProvider>
);

const notRecognised = 'PIN Not Recognised. Your safety check-in has not been resolved. Please try again.';

/** What is typed and pressed stands at the foot, where one thumb reaches it; the rest is there to be read. */
function Question({ checkin, phase, pin, busy, error, onPin, onConfirm, onReturn, onSafety }: Props) {
  const signal = signalCopy[checkin.signal_type ?? ''];
  const minutes = checkin.trip?.duration_minutes ?? null;
  const typed = /^\d{1,12}$/.test(pin);
  return (
    <FootedPage
      top={<TopBar line title="Safety Check-In" onBack={onReturn} right={<SosButton onPress={onSafety} />} />}
      footer={
        <>
          {/* One message at a time: above a keyboard there is little room. */}
          <ErrorNotice message={error || (phase === 'incorrect' ? notRecognised : '')} />
          <Field
            label="Safety PIN"
            value={pin}
            onChangeText={onPin}
            maxLength={12}
            autoFocus
            secureTextEntry
            contextMenuHidden
            keyboardType="number-pad"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="off"
            style={styles.pin}
            onSubmitEditing={() => typed && !busy && onConfirm()}
          />
          <Button title="Confirm I'm Safe" busy={busy} disabled={!typed} onPress={onConfirm} />
        </>
      }
    >
      <TitledCard title="Are You Okay?" icon="shield">
        <Txt>
          Vuro noticed something unusual during your trip. We just want to check that everything is okay.
        </Txt>
        <Pill mood="warn" text="Safety Check-In Required" />
      </TitledCard>
      <Trip title="Active Trip" icon="car" checkin={checkin} minutes={minutes} />
      <TitledCard title="What We Noticed" icon={signal?.icon ?? 'info'}>
        <Txt as="value">{signal?.title ?? 'Safety Check-In Requested'}</Txt>
        <Txt>{signal?.description ?? 'Vuro is requesting a safety check-in during your trip.'}</Txt>
        <Txt muted>A possible safety concern does not mean an emergency has been confirmed.</Txt>
      </TitledCard>
      <TitledCard title="Are You Safe?" icon="lock">
        <Txt>If everything is okay, confirm your safety using your normal Safety PIN.</Txt>
        <Txt muted>If you need discreet assistance, use your separate Duress PIN.</Txt>
      </TitledCard>
      <Info text="If you cannot respond, the check-in will remain unresolved and follow Vuro's configured safety-support process. Leaving this screen does not resolve it." />
      <TripButton title="Return to Trip (check-in stays open)" onPress={onReturn} />
    </FootedPage>
  );
}

/** After either PIN the page looks the same but for fixed words: somebody who watches the driver learns no more. */
function Outcome({ checkin, phase, onReturn }: Props) {
  const resolved = phase === 'resolved';
  return (
    <FootedPage
      top={<TopBar line title="Safety Check-In" onBack={onReturn} />}
      footer={<Button title="Return to Trip" onPress={onReturn} />}
    >
      {resolved ? (
        <TitledCard title="Check-In Resolved" icon="check">
          <Txt>Thank you for confirming that you're safe. You can continue with your trip.</Txt>
        </TitledCard>
      ) : (
        <TitledCard title="Response received" icon="message">
          <Txt>You can continue with your trip.</Txt>
        </TitledCard>
      )}
      <Trip title="Your Trip" icon="car" checkin={checkin} />
      {resolved ? <Info text="Your check-in was resolved only after server confirmation." /> : null}
    </FootedPage>
  );
}

type TripProps = { title: string; icon: IconName; checkin: Checkin; minutes?: number | null };
const Trip = ({ checkin: { trip }, minutes = null, ...card }: TripProps) =>
  trip ? (
    <TitledCard {...card}>
      <Txt>{`${trip.pickup || 'Pickup'} → ${trip.destination || 'Destination'}`}</Txt>
      {minutes === null ? null : <Txt muted>{`${minutes} min in progress`}</Txt>}
      <RouteArt small />
      <Txt as="small" muted>
        Illustrative route only — not a live location map.
      </Txt>
    </TitledCard>
  ) : null;

const styles = StyleSheet.create({ pin: { fontSize: 22, letterSpacing: 6, textAlign: 'center' } });
