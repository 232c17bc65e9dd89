import { type ReactNode, useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, View } from 'react-native';
import type { Point } from '../core/records/trip';
import { Field } from '../ui/base/Field';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { Icon } from '../ui/Icon';
import { Button, Copy, colors, ErrorNotice } from '../ui/kits/riderKit';
import { LocationPicker } from './LocationPicker';
import { LocationViewer } from './LocationViewer';
import { useAddressSearch } from './useAddressSearch';

type Props = {
  /** "Pickup" also offers the phone's own position. */
  label: string;
  value: Point | null;
  /** Null as soon as the user types: only a chosen place is one. */
  onChange: (point: Point | null) => void;
  disabled: boolean;
  autoFocus?: boolean;
  onSelected?: () => void;
  /** Stands in for the field while the user is elsewhere. What the phone finds meanwhile still comes here. */
  closed?: ReactNode;
};

/** Names a place by typing, on the map or, for a pickup, by where the phone is. */
export function LocationField({ label, value, onChange, disabled, autoFocus = false, ...props }: Props) {
  const [open, setOpen] = useState<'picker' | 'viewer'>();
  const search = useAddressSearch(value, disabled || Boolean(props.closed));
  const what = label.toLowerCase();

  const choose = (point: Point) => {
    search.advance();
    onChange(point);
    Keyboard.dismiss();
    props.onSelected?.();
  };

  if (props.closed)
    return (
      <>
        {props.closed}
        <ErrorNotice message={search.message} />
      </>
    );
  return (
    <View style={styles.field}>
      <Field
        label={label}
        value={search.text}
        onChangeText={(text) => {
          search.type(text);
          onChange(null);
        }}
        onFocus={() => search.setFocused(true)}
        onBlur={() => search.setFocused(false)}
        autoFocus={autoFocus && !value}
        editable={!disabled}
        maxLength={200}
        placeholder={label === 'Destination' ? 'Where to?' : 'Street, suburb or place'}
      />
      {search.searching ? (
        <View style={styles.line}>
          <ActivityIndicator color={colors.green} aria-hidden />
          <Copy muted>Finding places…</Copy>
        </View>
      ) : null}
      {search.suggestions.map((place) => (
        <Press
          key={`${place.lat}:${place.lng}`}
          label={`Select ${place.address}`}
          disabled={disabled}
          onPress={() => choose(place)}
          style={styles.line}
        >
          <Icon name="pin" size={20} color={colors.green} />
          <Txt style={styles.words}>{place.address}</Txt>
        </Press>
      ))}
      {value ? (
        <Link title="View on map" label={`View ${what} on map`} onPress={() => setOpen('viewer')} />
      ) : null}
      {label === 'Pickup' ? (
        <Link
          title="Use current location"
          label="Use current pickup location"
          disabled={disabled || search.searching}
          onPress={async () => {
            // Once the phone has found the pickup, its user may be typing in the next field.
            Keyboard.dismiss();
            const place = await search.locate();
            if (!place) return;
            onChange(place);
            props.onSelected?.();
          }}
        />
      ) : null}
      <Button
        secondary
        title={`Pinpoint ${what} on map`}
        disabled={disabled}
        onPress={() => {
          Keyboard.dismiss();
          setOpen('picker');
        }}
      />
      <ErrorNotice message={search.message} />
      {open === 'viewer' && value ? (
        <LocationViewer label={label} point={value} onClose={() => setOpen(undefined)} />
      ) : null}
      {open === 'picker' ? (
        <LocationPicker label={label} value={value} onConfirm={choose} onClose={() => setOpen(undefined)} />
      ) : null}
    </View>
  );
}

type LinkProps = { title: string; label: string; disabled?: boolean; onPress: () => void };
const Link = ({ title, ...press }: LinkProps) => (
  <Press {...press} style={styles.link}>
    <Txt as="value" color={colors.green}>
      {title}
    </Txt>
  </Press>
);

const styles = StyleSheet.create({
  field: { gap: 8 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 10 },
  words: { flex: 1 },
  link: { alignSelf: 'flex-start' },
});
