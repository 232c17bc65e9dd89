import { View } from 'react-native';
import type { Job, Point } from '../../core/trip';
import type { SavedPlace } from '../../maps/placesStore';
import { RiderDestinationEntry } from '../../maps/RiderDestinationEntry';
import { Row } from '../../ui/base/Row';
import type { IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { hideKeyboard } from '../../ui/keyboard';
import { PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { addStop, afterPlace, destinationOf, removeStop, setPlace } from './planRoute';
import type { Planner } from './useBooking';

type Props = { planner: Planner; recentTrips: readonly Job[] };

/** "Where to?" while a place is being entered: the fields, and places that the rider knows. */
export function PlaceEntry({ planner, recentTrips }: Props) {
  const { plan, places, busy, change } = planner;
  const { field } = plan;
  if (!field) return null;

  const put = (key: typeof field, point: Point | null) => {
    planner.setError('');
    if (key === 'pickup') planner.pickup.choose(point);
    else change((now) => setPlace(now, key, point));
  };
  const goOn = (key: typeof field) => {
    hideKeyboard();
    change((now) => afterPlace(now, key));
  };
  const choose = (point: Point) => {
    put(field, point);
    goOn(field);
  };
  return (
    <>
      <RiderDestinationEntry
        api={planner.api}
        activeKey={field}
        pickup={plan.pickup}
        destination={plan.destination}
        stops={plan.stops}
        drafts={plan.drafts}
        disabled={busy}
        onActive={(key) => change({ field: key })}
        onDraft={(key, text) => change(({ drafts }) => ({ drafts: { ...drafts, [key]: text } }))}
        onPoint={put}
        onSelected={goOn}
        onAddStop={() => change(addStop)}
        onRemoveStop={(index) => change((now) => removeStop(now, index))}
        onLocate={planner.useMyLocation}
      />
      {plan.drafts[field]?.trim() ? null : (
        <KnownPlaces places={places.data} trips={recentTrips} disabled={busy} onChoose={choose} />
      )}
      <PlanProblem error={planner.error} standing={places.error} />
    </>
  );
}

type KnownProps = {
  places: readonly SavedPlace[];
  trips: readonly Job[];
  disabled: boolean;
  onChoose: (point: Point) => void;
};

/** Saved places and where the last rides went, for whoever hasn't typed anything yet. */
export function KnownPlaces({ places, trips, disabled, onChoose }: KnownProps) {
  const recent = trips.slice(0, 3).flatMap((trip) => {
    const point = destinationOf(trip);
    return point ? [{ id: trip.id, point }] : [];
  });
  const row = (key: string, icon: IconName, label: string, title: string, detail: string, point: Point) => (
    <Row
      key={key}
      lead={<IconTile icon={icon} size={36} iconSize={20} />}
      label={label}
      title={title}
      detail={detail}
      disabled={disabled}
      onPress={() => onChoose(point)}
    />
  );
  return (
    <>
      {places.length > 0 ? (
        <PlanSection title="Saved places">
          <View>
            {places.map(({ id, kind, name, point }) =>
              row(
                id,
                kind === 'favourite' ? 'star' : kind,
                `Use saved place ${name}`,
                name,
                point.address,
                point,
              ),
            )}
          </View>
        </PlanSection>
      ) : null}
      {recent.length > 0 ? (
        <PlanSection title="Recent destinations">
          <View>
            {recent.map(({ id, point }) =>
              row(
                id,
                'clock',
                `Use recent destination ${point.address}`,
                point.address,
                'From a completed ride',
                point,
              ),
            )}
          </View>
        </PlanSection>
      ) : null}
    </>
  );
}
