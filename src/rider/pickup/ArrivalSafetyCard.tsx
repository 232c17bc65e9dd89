import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DriverVehicle } from '../../trip/AssignedDriverCard';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { pickupViewStyles as colours, PickupButton } from '../../ui/kits/pickupKit';
import { ErrorNotice } from '../../ui/kits/riderKit';

type Props = {
  /** The rider found that driver and car are the right ones. */
  confirmed: boolean;
  /** Something else is being done; a report waits for none of it. */
  busy: boolean;
  /** The report is on its way. */
  reporting: boolean;
  /** Without a plate on the screen there is nothing that could match. */
  vehicle?: DriverVehicle | null;
  /** Why the car, or the rider's answer, isn't known. */
  error?: string;
  onConfirm: () => void;
  onMismatch: () => void;
};

/** What to look at before getting in, and the way out if it is the wrong car. */
export function ArrivalSafetyCard(props: Props) {
  const { confirmed, busy, reporting, vehicle, error, onConfirm, onMismatch } = props;
  // Other actions of the screen block the answer too, but nobody should think that it is being saved then.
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
      <PickupButton
        // Once the details are checked, it moves to where their button stood.
        key={String(confirmed)}
        danger
        final
        title={reporting ? 'Submitting report…' : 'Mismatch? Report & cancel'}
        disabled={reporting}
        onPress={onMismatch}
      />
      <ErrorNotice message={error} />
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
  texts: { flex: 1 },
});
