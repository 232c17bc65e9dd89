import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { TitledCard } from '../../ui/kits/driverCards';
import { Pill } from '../../ui/Pill';
import { Scroll } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { ActionRow } from './EmergencyPage';
import type { PanicState } from './panicAlert';

type Props = PanicState & {
  onTap: () => void;
  onRetry: () => void;
  onAnew: () => void;
  onMistake: () => void;
  onCall: () => void;
  onContacts: () => void;
  onSupport: () => void;
};

export function EmergencyMain(props: Props) {
  const { state, incident } = props;
  const received = state === 'received';
  const detail = (text: string) => (received ? undefined : text);
  const call = (
    <ActionRow
      primary={received || state === 'failed' || props.signedOut}
      icon="phone"
      label="Call Emergency Services"
      detail={detail('Open your phone’s dialler')}
      onPress={props.onCall}
    />
  );
  return (
    <>
      {/* It doesn't scroll: a page that moves with a trembling thumb would take the tap away. */}
      {received ? null : <PanicPanel {...props} />}
      <Scroll contentContainerStyle={styles.content}>
        {received && props.earlier ? (
          <ActionRow icon="alert" label="In danger now? Send a new alert" onPress={props.onAnew} />
        ) : null}
        {received ? <Received incident={incident} /> : null}
        {state === 'failed' && !props.signedOut ? (
          <ActionRow primary icon="refresh" label="Try sending the alert again" onPress={props.onRetry} />
        ) : null}
        {received ? null : call}
        <ActionRow
          icon="users"
          label="Alert Trusted Contacts"
          detail={detail('Share your location and trip details')}
          onPress={props.onContacts}
        />
        <ActionRow
          icon="help"
          label="Contact Vuro Safety Support"
          detail={detail('Get help with a safety concern')}
          onPress={props.onSupport}
        />
        {received ? (
          <TextLink
            title={incident?.accidental_at ? 'Accidental activation reported' : 'Sent by mistake?'}
            disabled={Boolean(incident?.accidental_at)}
            final
            onPress={props.onMistake}
          />
        ) : (
          <>
            <Txt as="small" muted center>
              Alerts Vuro Safety Support with your available location and trip details.
            </Txt>
            <Txt as="small" muted center>
              Opening this screen does not send an alert.
            </Txt>
          </>
        )}
      </Scroll>
      {received ? (
        <View style={styles.foot}>
          <Txt as="value">Emergency services have not been called.</Txt>
          {call}
        </View>
      ) : null}
    </>
  );
}

function PanicPanel({ state, taps, signedOut, onTap }: Props) {
  const sending = state === 'sending';
  return (
    <View style={styles.panel}>
      <Press
        label="Panic button, tap three times to send an alert"
        disabled={sending}
        dim={[1, 0.85]}
        onPress={onTap}
        style={styles.panic}
      >
        {sending ? (
          <ActivityIndicator size="large" color={shared.white} aria-hidden />
        ) : (
          <Icon name="alert" size={40} color={shared.white} />
        )}
        <Txt as="title" center grow={1.4} color={shared.white}>
          PANIC BUTTON
        </Txt>
      </Press>
      <Txt center grow={1.4}>
        Tap 3 times to send an alert
      </Txt>
      <View style={styles.dots}>
        {[1, 2, 3].map((dot) => (
          <View key={dot} style={[styles.dot, dot <= taps && styles.filled]} />
        ))}
      </View>
      <Txt as="value" center live grow={1.4}>
        {sending ? 'Sending alert…' : `${taps} of 3 taps`}
      </Txt>
      {/* Its room is there before, so that nothing moves under the thumb. */}
      <View style={styles.hint}>
        {taps === 2 && state === 'idle' ? (
          <Txt center grow={1.4} color={shared.danger}>
            Tap once more to send
          </Txt>
        ) : null}
        {state === 'failed' ? (
          <Txt center alert grow={1.4} color={shared.danger}>
            Alert not delivered. Try again or call emergency services.
          </Txt>
        ) : null}
        {signedOut || state === 'failed' ? (
          <Txt as="small" muted center grow={1.4}>
            {signedOut
              ? 'You are signed out, so the app can’t send an alert.'
              : 'Meanwhile the app goes on trying by itself.'}
          </Txt>
        ) : null}
      </View>
    </View>
  );
}

const Received = ({ incident }: Pick<Props, 'incident'>) => (
  <>
    <TitledCard title="Alert received by Vuro" icon="shield">
      <Txt alert>Your alert has reached the Vuro safety queue.</Txt>
      {incident?.status === 'ACKNOWLEDGED' ? (
        <Pill mood="good" text="Safety agent has acknowledged your alert" />
      ) : (
        <Pill text="Waiting for a safety agent" />
      )}
    </TitledCard>
    <View>
      <Fact
        label="Location"
        value={incident?.location_shared ? 'Shared with Vuro' : 'Location unavailable'}
      />
      <Fact label="Trip details" value={incident?.trip_shared ? 'Shared with Vuro' : 'No active trip'} />
      <Fact label="Trusted contacts" value="Not alerted" />
    </View>
  </>
);

const Fact = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.fact}>
    <Txt muted style={styles.label}>
      {label}
    </Txt>
    <Txt>{value}</Txt>
  </View>
);

const styles = StyleSheet.create({
  content: { flexGrow: 1, padding: space.l, gap: space.m },
  foot: { gap: space.s, padding: space.l, borderTopWidth: 1, borderTopColor: tones.driver.line },
  panel: { gap: space.s, paddingHorizontal: space.l },
  panic: {
    minHeight: 120,
    alignItems: 'center',
    gap: space.xs,
    borderRadius: radius.sheet,
    backgroundColor: shared.danger,
  },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: space.m },
  dot: { width: 16, height: 16, borderRadius: 8, borderWidth: 2, borderColor: shared.danger },
  filled: { backgroundColor: shared.danger },
  hint: { minHeight: 23 },
  fact: {
    minHeight: 44,
    alignContent: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space.m,
    borderBottomWidth: 1,
    borderBottomColor: tones.driver.line,
  },
  label: { flexGrow: 1 },
});
