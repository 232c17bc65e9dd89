import { useRef, useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, type TextInputInstance, View } from 'react-native';
import { errorMessage } from '../../core/errorMessage';
import type { Point } from '../../core/records/trip';
import { LocationPicker } from '../../maps/LocationPicker';
import { LocationViewer } from '../../maps/LocationViewer';
import { suggestPlaces } from '../../maps/location';
import { useSuggestions } from '../../maps/useSuggestions';
import { Field } from '../../ui/base/Field';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { PickupButton } from '../../ui/kits/pickupKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { journeyColours as colours } from './journeyKit';

type Props = {
  /** "Additional stop" or "Destination" */
  label: string;
  value: Point | null;
  /** What is typed; its owner keeps it, so that it is there again when the page is. */
  draft: string;
  onDraft: (text: string) => void;
  onChange: (point: Point | null) => void;
  disabled: boolean;
};

const shortest = 3;

/** Names a place during a ride, by typing or on the map, without ever asking for the phone's position. */
export function RiderPlaceField(props: Props) {
  const { label, value, draft, onDraft, onChange, disabled } = props;
  const input = useRef<TextInputInstance>(null);
  const [focused, setFocused] = useState(false);
  const [open, setOpen] = useState<'picker' | 'viewer'>();
  const what = label.toLowerCase();
  const typed = draft.trim();
  const search = useSuggestions({
    text: value || disabled || typed.length < shortest ? '' : typed,
    paused: !focused,
    pause: 650,
    find: suggestPlaces,
    failure: (error) =>
      (error instanceof Error && errorMessage(error)) || 'Suggestions are unavailable. Choose a map pin.',
  });

  const edit = (text: string) => {
    search.advance();
    onDraft(text);
    onChange(null);
  };
  const choose = (point: Point) => {
    search.advance();
    onDraft(point.address);
    onChange(point);
    Keyboard.dismiss();
  };
  const retry = () => {
    setFocused(true);
    search.retry();
  };

  return (
    <View style={styles.field}>
      <Field
        ref={input}
        label={label}
        value={value?.address ?? draft}
        placeholder={label === 'Destination' ? 'Where to?' : 'Street, suburb or landmark'}
        onChangeText={edit}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        onSubmitEditing={retry}
        submitBehavior="submit"
        returnKeyType="search"
        autoFocus={!value}
        autoCorrect={false}
        readOnly={disabled}
        maxLength={200}
        before={<Icon name="search" size={20} color={colours.muted} />}
        after={
          value?.address || draft ? (
            <IconButton
              icon="close"
              size={18}
              color={colours.muted}
              label={`Clear ${what}`}
              disabled={disabled}
              onPress={() => {
                edit('');
                input.current?.focus();
              }}
            />
          ) : null
        }
      />
      {value || typed ? null : (
        <Muted text="Search a street, suburb or landmark. You can also choose a place on the map." />
      )}
      {search.searching ? (
        <View style={styles.line}>
          <ActivityIndicator color={colours.blue} aria-hidden />
          <Muted text="Finding places…" />
        </View>
      ) : null}
      {search.places.map((place) => (
        <Press
          key={`${place.lat} ${place.lng}`}
          label={`Select ${place.address}`}
          disabled={disabled}
          onPress={() => choose(place)}
          style={styles.line}
        >
          <Icon name="pin" size={20} color={colours.blue} />
          <Txt color={colours.ink} style={styles.words}>
            {place.address}
          </Txt>
        </Press>
      ))}
      <ErrorNotice message={search.message} />
      {search.message && !value && typed.length >= shortest ? (
        <PickupButton
          title="Retry address suggestions"
          disabled={disabled || search.searching}
          onPress={retry}
        />
      ) : null}
      <PickupButton
        title={`Choose ${what} on map`}
        icon="pin"
        disabled={disabled}
        onPress={() => {
          Keyboard.dismiss();
          setOpen('picker');
        }}
      />
      <Muted text="Choosing a map pin works without location permission. Check the pin and name the place before confirming." />
      {value ? <PickupButton title={`View ${what} pin`} onPress={() => setOpen('viewer')} /> : null}
      {open === 'viewer' && value ? (
        <LocationViewer label={label} point={value} onClose={() => setOpen(undefined)} />
      ) : null}
      {open === 'picker' ? (
        <LocationPicker label={label} value={value} onConfirm={choose} onClose={() => setOpen(undefined)} />
      ) : null}
    </View>
  );
}

const Muted = ({ text }: { text: string }) => (
  <Txt as="small" color={colours.muted} style={styles.words}>
    {text}
  </Txt>
);

const styles = StyleSheet.create({
  field: { gap: space.m },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: space.s },
  words: { flexShrink: 1 },
});
