import { StyleSheet, View } from 'react-native';
import type { Point } from '../../core/records/trip';
import type { MapMarker, RouteLine } from '../../maps/mapPoint';
import { RideMap } from '../../maps/RideMap';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';

export type RouteProps = {
  pickup?: Point | null;
  destination?: Point | null;
  /** One that isn't chosen yet is null. */
  stops: readonly (Point | null)[];
};

type PreviewProps = RouteProps & {
  compact?: boolean;
  /** The way between the places, where it is known. */
  route?: RouteLine | null;
};
export const RoutePreview = ({ compact = false, route, ...places }: PreviewProps) => (
  <RideMap markers={routeMarkers(places)} route={route} height={compact ? 140 : 176} homeStyle fit />
);

export function routeMarkers({ pickup, destination, stops }: RouteProps): MapMarker[] {
  const marker = (point: Point | null | undefined, kind: MapMarker['kind'], label: string): MapMarker[] =>
    point ? [{ ...point, kind, label }] : [];
  const chosen = stops.filter((stop) => stop !== null);
  return [
    ...marker(pickup, 'pickup', 'Pickup'),
    ...chosen.flatMap((stop, at) => marker(stop, 'stop', `Stop ${at + 1}`)),
    ...marker(destination, 'destination', 'Destination'),
  ];
}

/** `pickup`, `stop-0` and on, `destination` */
export type RouteKey = 'pickup' | 'destination' | `stop-${number}`;

export type RouteSummaryProps = RouteProps & {
  /** With it, every row opens its place for editing. */
  onEdit?: (key: RouteKey) => void;
  disabled?: boolean;
  /** What was typed where no place is chosen yet. */
  drafts?: { readonly [key in RouteKey]?: string };
};

export function RouteSummary({
  pickup,
  destination,
  stops,
  onEdit,
  disabled,
  drafts = {},
}: RouteSummaryProps) {
  const rows: [RouteKey, label: string, Point | null | undefined][] = [
    ['pickup', 'Pickup', pickup],
    ...stops.map((stop, at): [RouteKey, string, Point | null] => [`stop-${at}`, `Stop ${at + 1}`, stop]),
    ['destination', 'Destination', destination],
  ];
  return (
    <View>
      {rows.map(([key, label, point], at) => {
        const what = label.toLowerCase();
        const address = point?.address || drafts[key];
        return (
          <Press
            key={key}
            label={`Edit ${what}`}
            value={address}
            disabled={disabled}
            onPress={onEdit && (() => onEdit(key))}
            style={[styles.row, at > 0 && styles.next]}
          >
            <View style={[styles.mark, marks[key === 'pickup' || key === 'destination' ? key : 'stop']]} />
            <View style={styles.texts}>
              <Txt as="caption" muted>
                {label}
              </Txt>
              <Txt muted={!address}>
                {address || (key === 'destination' ? 'Where to?' : `Choose ${what}`)}
              </Txt>
            </View>
            {onEdit ? <Icon name="chevron" size={17} color={tones.plan.muted} /> : null}
          </Press>
        );
      })}
    </View>
  );
}

const marks = StyleSheet.create({
  pickup: { borderRadius: 5, backgroundColor: tones.plan.accent },
  stop: { borderRadius: 5, backgroundColor: tones.plan.ink },
  destination: { borderRadius: 2, backgroundColor: tones.plan.ink },
});

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.s,
  },
  next: { borderTopWidth: 1, borderTopColor: tones.plan.line },
  mark: { width: 10, height: 10 },
  texts: { flex: 1 },
});
