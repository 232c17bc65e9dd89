import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DriverVehicle } from '../../trip/AssignedDriverCard';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { pickupViewStyles as colours, PickupButton } from '../../ui/kits/pickupKit';
import { PlanProblem } from '../../ui/kits/planKit';

type Props = {
  /** The rider found that driver and car are the right ones. */
  confirmed: boolean;
  /** Another action runs, such as asking for a PIN. Reporting a wrong car never waits for it. */
  busy: boolean;
  /** The report is on its way. */
  reporting: boolean;
  /** While its number plate is unknown, the rider can't confirm the car. */
  vehicle?: DriverVehicle | null;
  /** Why the report failed. Whoever reads it wants the button above it once more. */
  failure?: string;
  /** Why it isn't known which car comes, or whether the rider has checked it. */
  error?: string;
  onConfirm: () => void;
  onMismatch: () => void;
};

/** What to look at before getting in, and the way out if it is the wrong car. */
export function ArrivalSafetyCard(props: Props) {
  const { confirmed, busy, reporting, vehicle, failure = '', error, onConfirm, onMismatch } = props;
  // The button is also locked while the screen does something else; only the rider's own press makes it say "Saving…".
  const plate = vehicle?.registration_number;
  const car = [vehicle?.colour, vehicle?.make, vehicle?.model].filter(Boolean).join(' ');
  const [pressed, setPressed] = useState(false);
  if (pressed && !busy) setPressed(false);
  return (
    <View style={[styles.card, confirmed && styles.checked]}>
      {confirmed ? (
        <View style={styles.head}>
          <Icon name="check" size={22} color={shared.good.ink} />
          <View style={styles.texts}>
            <Txt as="value" color={shared.good.ink}>
              Details checked
            </Txt>
            <Txt as="small" color={colours.ink}>
              Driver, vehicle and number plate match.
            </Txt>
          </View>
        </View>
      ) : (
        <>
          <View style={styles.head}>
            <IconTile icon="shield" size={40} />
            <View style={styles.texts}>
              <Txt as="heading" header color={colours.ink}>
                Before you get in
              </Txt>
              <Txt color={colours.ink}>Does the driver and vehicle match these details?</Txt>
            </View>
          </View>
          {plate ? (
            <Txt as="heading" selectable color={colours.ink}>
              {plate}
              {car ? <Txt color={colours.ink}>{`\n${car}`}</Txt> : null}
            </Txt>
          ) : null}
          <Txt as="small" color={colours.ink}>
            Check the face, number plate, model and colour.
          </Txt>
          <PickupButton
            primary
            title={pressed ? 'Saving…' : 'Yes, details match'}
            disabled={busy || !plate}
            final
            onPress={() => {
              setPressed(true);
              onConfirm();
            }}
          />
        </>
      )}
      {/* It acts at once, so no thumb that means the button above may slip onto it. */}
      <View style={confirmed ? undefined : styles.apart}>
        <PickupButton
          // This moves to where "Yes, details match" was: a second press there must not cancel the ride.
          key={String(confirmed)}
          danger
          final
          title={reporting ? 'Submitting report…' : 'Mismatch? Report & cancel'}
          disabled={reporting}
          onPress={onMismatch}
        />
      </View>
      <PlanProblem error={failure} standing={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 14,
    borderWidth: 1,
    borderColor: '#C9DDFB',
    borderRadius: 14,
    backgroundColor: shared.white,
  },
  checked: { borderColor: '#BFE5CF' },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  apart: { marginTop: space.l, paddingTop: space.xl, borderTopWidth: 1, borderTopColor: colours.line },
  texts: { flex: 1 },
});
