import { StyleSheet, View } from 'react-native';
import type { Point } from '../../core/records/trip';
import type { SavedPlace } from '../../maps/placesStore';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { useShort } from '../../ui/useShort';

type Props = {
  places: readonly SavedPlace[];
  disabled: boolean;
  onPlace: (point: Point) => void;
  onAddPlace: (kind: 'home' | 'work') => void;
  /** Chooses the pickup by hand. */
  onPickup: () => void;
};

/** The places that a rider goes to most, one tap away. */
export function HomeShortcuts({ places, disabled, onPlace, onAddPlace, onPickup }: Props) {
  const short = useShort();
  return (
    <>
      <View style={styles.pair}>
        {(['home', 'work'] as const).map((kind) => {
          const point = places.find((place) => place.kind === kind)?.point;
          const name = kind === 'home' ? 'Home' : 'Work';
          return (
            <Press
              key={kind}
              label={point ? `Use ${kind}: ${point.address}` : `Add ${kind} address`}
              disabled={disabled}
              onPress={() => (point ? onPlace(point) : onAddPlace(kind))}
              style={styles.place}
            >
              <Icon name={kind} size={20} color={tones.rider.accent} />
              <View style={styles.words}>
                <Txt as="value">{short && !point ? `Add ${kind}` : name}</Txt>
                {/* The rider knows in which town they live. */}
                {short ? null : (
                  <Txt as="small" muted>
                    {point?.address.split(',')[0] ?? `Add ${kind}`}
                  </Txt>
                )}
              </View>
            </Press>
          );
        })}
      </View>
      {/* It stays once the phone has found the rider: what stands above it would move under their thumb. */}
      <Press
        label="Choose pickup manually without location permission"
        disabled={disabled}
        onPress={onPickup}
        style={styles.manual}
      >
        <Icon name="pin" size={20} color={tones.rider.accent} />
        <Txt as="value" color={tones.rider.accent} style={styles.words}>
          Choose pickup manually
        </Txt>
      </Press>
    </>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: space.s },
  place: {
    flex: 1,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: tones.rider.line,
  },
  words: { flexShrink: 1 },
  manual: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    paddingLeft: 12,
  },
});
