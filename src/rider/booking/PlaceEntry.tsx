import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Job, Point } from '../../core/records/trip';
import type { SavedPlace } from '../../maps/placesStore';
import { type FieldKey, RiderDestinationEntry } from '../../maps/RiderDestinationEntry';
import { Row } from '../../ui/base/Row';
import type { IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { hideKeyboard } from '../../ui/page/keyboard';
import { addStop, afterPlace, destinationOf, plannedTime, removeStop, setPlace } from './planRoute';
import { toRides } from './RouteStep';
import type { StepProps } from './step';

type Props = Omit<StepProps, 'offer' | 'serverNow' | 'locked'> & {
  api: ApiClient;
  /** The place that is being entered. */
  field: FieldKey;
  places: readonly SavedPlace[];
  trips: readonly Job[];
  /** A chosen pickup also ends the search for the phone's position. */
  onPickup: (point: Point | null) => void;
  onLocate: () => void;
};

/** "Where to?" while a place is being entered: the fields, and places that the rider knows. */
export function PlaceEntry({ api, plan, field, places, trips, busy, notice, ...props }: Props) {
  const { onChange: change, onBack, onLater } = props;
  const put = (key: FieldKey, point: Point | null) => {
    if (key === 'pickup') props.onPickup(point);
    else change((now) => setPlace(now, key, point));
  };
  const goOn = (key: FieldKey) => {
    hideKeyboard();
    change((now) => afterPlace(now, key));
  };
  const choose = (point: Point) => {
    put(field, point);
    goOn(field);
  };
  return (
    <PlanScreen
      title="Where to?"
      step=""
      destinationEntry
      backLabel="Back to Where to?"
      onBack={onBack}
      pickupTime={plannedTime(plan)}
      onLater={onLater}
      disabled={busy}
      resetKey={field}
      footer={toRides(plan, busy, change)}
    >
      {notice}
      <RiderDestinationEntry
        api={api}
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
        onLocate={props.onLocate}
      />
      {plan.drafts[field]?.trim() ? null : (
        <KnownPlaces places={places} trips={trips} disabled={busy} onChoose={choose} />
      )}
      <PlanProblem error={props.error} standing={props.standing} />
    </PlanScreen>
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
