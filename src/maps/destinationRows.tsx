import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { IconTile } from '../ui/IconTile';
import { placeIcon } from './placeIcon';

type RowProps = { disabled: boolean; onPress: () => void };

export const AddStop = (press: RowProps) => (
  <Press {...press} label="Add stop" style={styles.row}>
    <IconTile icon="plus" size={36} iconSize={20} />
    <Txt as="value" color={tones.plan.accent}>
      Add stop
    </Txt>
  </Press>
);

export const CurrentLocation = (press: RowProps) => (
  <Press {...press} label="Choose current location" style={styles.row}>
    <IconTile icon="locate" size={36} iconSize={20} />
    <View style={styles.words}>
      <Txt as="value">Choose current location</Txt>
      <Txt as="small" muted>
        Use your phone location for pickup
      </Txt>
    </View>
  </Press>
);

type Place = { name: string; subtitle?: string; maki?: string; categories?: readonly string[] };

export const ResultRow = ({ name, subtitle, maki, categories, ...press }: Place & RowProps) => (
  <Press {...press} label={`Choose ${name}`} style={styles.row}>
    <IconTile icon={placeIcon(maki, categories)} size={36} iconSize={20} />
    <PlaceWords name={name} subtitle={subtitle} />
  </Press>
);

export function NearbyCard({ name, subtitle, maki, categories, ...press }: Place & RowProps) {
  const { width, fontScale } = useWindowDimensions();
  return (
    <Press {...press} label={`Choose ${name}`} style={[styles.row, styles.card]}>
      {/* Large text needs the picture's room. */}
      {width / fontScale < 300 ? (
        <IconTile icon={placeIcon(maki, categories)} size={36} iconSize={20} />
      ) : (
        <GenericPlaceArtwork maki={maki} categories={categories} />
      )}
      <PlaceWords name={name} subtitle={subtitle} />
    </Press>
  );
}

const PlaceWords = ({ name, subtitle }: Pick<Place, 'name' | 'subtitle'>) => (
  <>
    <View style={styles.words}>
      <Txt as="value">{name}</Txt>
      {subtitle ? (
        <Txt as="small" muted>
          {subtitle}
        </Txt>
      ) : null}
    </View>
    <Icon name="chevron" size={18} color={tones.plan.muted} />
  </>
);

/** The picture of a place that nobody photographed. */
export const GenericPlaceArtwork = ({ maki, categories }: Pick<Place, 'maki' | 'categories'>) => (
  <View style={styles.tile}>
    <View style={[styles.shape, { left: -14, top: 30, transform: [{ rotate: '-18deg' }] }]} />
    <View style={[styles.shape, { left: 52, top: -16, transform: [{ rotate: '24deg' }] }]} />
    <IconTile icon={placeIcon(maki, categories)} size={46} iconSize={27} fill={shared.white} />
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    minHeight: 56,
    paddingVertical: space.s,
  },
  card: {
    padding: space.s,
    borderWidth: 1,
    borderColor: tones.plan.line,
    borderRadius: radius.l,
    backgroundColor: shared.white,
  },
  words: { flex: 1, minWidth: 0 },
  tile: {
    width: 104,
    height: 70,
    borderRadius: radius.m,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#DCEBFF',
  },
  shape: { position: 'absolute', width: 74, height: 46, borderRadius: radius.s, backgroundColor: '#EEF5FF' },
});
