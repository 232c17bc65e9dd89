import { useState } from 'react';
import { ActivityIndicator, Keyboard, View } from 'react-native';
import type { Point } from '../../core/records/trip';
import { findNamedPlaces } from '../../maps/location';
import { samePlace } from '../../maps/useAddressSearch';
import { useSuggestions } from '../../maps/useSuggestions';
import { Field } from '../../ui/base/Field';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { TextLink } from '../../ui/TextLink';

type Props = {
  /** Its placeholder, and what a screen reader calls it. */
  label: string;
  value: Point | null;
  /** Null as soon as the driver types: only a chosen place is one. */
  onChange: (point: Point | null) => void;
  /** The driver would rather choose on the map. */
  onPin: () => void;
};

const shortest = 3;
const { accent } = tones.driver;

/** Finds a place by its name or address. */
export function PlaceSearch({ label, value, onChange, onPin }: Props) {
  const [text, setText] = useState(value?.address ?? '');
  const [known, setKnown] = useState(value);
  const search = useSuggestions({
    text: value || text.trim().length < shortest ? '' : text,
    pause: 450,
    find: findNamedPlaces,
    failure: () => 'Address suggestions are unavailable. Try a map pin.',
  });

  // The page may choose a place by itself, from the map or a saved one.
  if (!samePlace(value, known)) {
    setKnown(value);
    setText(value?.address ?? '');
  }

  const type = (typed: string) => {
    search.advance();
    setText(typed);
    onChange(null);
  };
  return (
    <View style={{ gap: space.s }}>
      <Field
        label={label}
        value={text}
        placeholder={label}
        onChangeText={type}
        autoCorrect={false}
        maxLength={200}
        before={<Icon name="pin" size={20} color={accent} />}
        after={
          text ? <IconButton icon="close" size={18} label="Clear selection" onPress={() => type('')} /> : null
        }
      />
      {search.searching ? <ActivityIndicator color={accent} aria-label="Finding places" /> : null}
      {search.places.map(({ point, name, subtitle }) => (
        <Row
          key={`${point.lat} ${point.lng}`}
          title={name}
          detail={subtitle}
          lead={<Icon name="pin" size={20} color={accent} />}
          onPress={() => {
            Keyboard.dismiss();
            search.advance();
            setText(point.address);
            onChange(point);
          }}
        />
      ))}
      {search.message ? (
        <Txt as="small" alert color={shared.bad.ink}>
          {search.message}
        </Txt>
      ) : null}
      <View style={{ alignItems: 'flex-start' }}>
        <TextLink title="Choose a pin on the map" icon="locate" onPress={onPin} />
      </View>
    </View>
  );
}
