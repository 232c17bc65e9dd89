import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '../../../ui/base/Press';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { Icon } from '../../../ui/Icon';
import { type PhotoView, photoViews } from './pendingPick';

export const sides: Readonly<Record<PhotoView, string>> = {
  FRONT: 'Front',
  REAR: 'Rear',
  LEFT_SIDE: 'Left side',
  RIGHT_SIDE: 'Right side',
};

export type PhotoPlace = {
  done: boolean;
  /** Why the photo that is there was sent back. */
  note?: string;
};
type Props = { places: Readonly<Record<PhotoView, PhotoPlace>>; onPress: (view: PhotoView) => void };

/** A place for a photo of each side of the vehicle. */
export function PhotoTiles({ places, onPress }: Props) {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={styles.tiles}>
      {photoViews.map((view) => {
        const { done, note } = places[view];
        const ink = note ? shared.warn.ink : done ? shared.good.ink : tones.rider.accent;
        const fill = note ? shared.warn.fill : done ? shared.good.fill : shared.white;
        return (
          <Press
            key={view}
            label={note ? `${sides[view]}: ${note}` : sides[view]}
            value={done && !note ? 'Added' : undefined}
            onPress={() => onPress(view)}
            style={[
              styles.tile,
              { flexBasis: 130 * fontScale, borderColor: done ? ink : shared.edge, backgroundColor: fill },
            ]}
          >
            <Icon name={note ? 'alert' : done ? 'check' : 'camera'} color={ink} />
            <Txt as="value" center>
              {sides[view]}
            </Txt>
            {note ? (
              <Txt as="small" center color={ink}>
                {note}
              </Txt>
            ) : null}
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  tile: {
    flexGrow: 1,
    minHeight: 96,
    alignItems: 'center',
    gap: space.xs,
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
  },
});
