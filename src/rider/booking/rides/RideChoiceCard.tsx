import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Queue } from '../../../core/records/trip';
import type { RideTier } from '../../../trip/rideCatalogue';
import { Press } from '../../../ui/base/Press';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { RadioMark } from '../../../ui/Check';
import { money } from '../../../ui/formats/money';
import { Icon } from '../../../ui/Icon';
import { RiderVehiclePicture } from '../../../ui/pictures/RiderVehiclePicture';
import type { RiderEstimate } from '../../payments/riderEstimate';
import type { TierEstimate } from '../rideEstimates';

export type RideChoiceCardProps = {
  tier: RideTier;
  passengers: number;
  selected: boolean;
  /** Of the selected category; it goes before the estimate. */
  quote?: RiderEstimate | null;
  estimate?: Partial<TierEstimate> | null;
  queue: Queue;
  scheduled: boolean;
  /** This category's quote is being fetched. */
  busy: boolean;
  disabled: boolean;
  /** Names the special ride that is asked for. */
  modifier?: string;
  /** The short form, which stands for the choice while the sheet is down. */
  compact?: boolean;
  onPress: () => void;
};

export function RideChoiceCard({
  tier,
  passengers,
  selected,
  quote,
  estimate,
  queue,
  scheduled,
  busy,
  disabled,
  modifier,
  compact = false,
  onPress,
}: RideChoiceCardProps) {
  const { total, wait, available } = figures(selected ? quote : null, estimate, queue);
  const pickup = scheduled ? 'Scheduled' : pickupText(wait, available);
  const seats = tier.code.endsWith('_LUXURY') ? `${tier.max_passengers} + Driver` : `${tier.max_passengers}`;
  const price = tier.bookable ? money(total) : 'Unavailable';
  const waiting = busy && selected;
  return (
    <Press
      role="radio"
      label={`Choose ${tier.name}`}
      value={[`${seats} passengers`, pickup, price].join(', ')}
      checked={selected}
      busy={waiting}
      disabled={disabled || !tier.bookable || passengers > tier.max_passengers}
      dim={[0.42, 0.72]}
      onPress={onPress}
      style={[styles.card, selected && styles.selected]}
    >
      <RiderVehiclePicture
        code={tier.code}
        {...(compact ? { width: 92, height: 50 } : { width: 88, height: 46 })}
      />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Txt as="value" style={styles.shrink}>
            {tier.name}
          </Txt>
          {waiting ? (
            <ActivityIndicator size="small" color={tones.plan.accent} aria-hidden />
          ) : (
            <Txt as={tier.bookable ? 'value' : 'small'} muted={!tier.bookable} style={styles.end}>
              {price}
            </Txt>
          )}
        </View>
        <View style={styles.line}>
          <View style={styles.seats}>
            <View style={styles.person}>
              <Icon name="user" size={14} color={tones.plan.muted} />
            </View>
            <Txt as="small" muted style={styles.shrink}>
              {`${seats} · ${pickup}`}
            </Txt>
          </View>
          {compact && !waiting ? (
            <Txt as="small" muted style={styles.end}>
              estimated
            </Txt>
          ) : null}
        </View>
        {compact ? null : <Extras tier={tier} estimate={estimate} modifier={modifier} />}
      </View>
      <RadioMark on={selected} />
    </Press>
  );
}

function Extras({ tier, estimate, modifier }: Pick<RideChoiceCardProps, 'tier' | 'estimate' | 'modifier'>) {
  const lines = [
    modifier,
    estimate?.ride_share_discount_percent === 30 && '30% shared-match discount included',
    estimate?.pet_cleaning_surcharge_cents === 2000 && '+R20 pet cleaning surcharge included',
  ].filter((line): line is string => Boolean(line));
  return (
    <>
      {lines.map((line) => (
        <Txt key={line} as="small" color={shared.deepAccent}>
          {line}
        </Txt>
      ))}
      {tier.code === 'BAKKIE' ? (
        <Txt as="small" muted style={styles.note}>
          Vehicle illustration · actual car shown after matching
        </Txt>
      ) : null}
    </>
  );
}

function figures(
  quote: RiderEstimate | null | undefined,
  estimate: RideChoiceCardProps['estimate'],
  queue: Queue,
) {
  if (quote && queue === 'PRIORITY') {
    return {
      total: quote.priority_total_cents,
      wait: quote.priority_estimated_wait_seconds,
      available: quote.priority_available,
    };
  }
  const from = quote ?? estimate;
  return {
    total: from?.standard_total_cents,
    wait: from?.standard_estimated_wait_seconds,
    available: from?.standard_available,
  };
}

export function pickupText(wait: number | null | undefined, available: boolean | null | undefined): string {
  if (typeof wait === 'number' && Number.isFinite(wait)) {
    return `Pickup ~${Math.max(1, Math.ceil(wait / 60))} min`;
  }
  return available === false ? 'No drivers now' : 'Pickup ETA pending';
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    // One point more than the selected card's, whose edge is one point wider.
    padding: space.m + 1,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.plan.line,
    backgroundColor: shared.white,
  },
  selected: {
    padding: space.m,
    borderWidth: 2,
    borderColor: tones.plan.accent,
    backgroundColor: shared.info.fill,
  },
  texts: { flex: 1 },
  // What doesn't fit side by side, as with large text, goes below.
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.xs,
  },
  end: { marginLeft: 'auto' },
  seats: { flexShrink: 1, flexDirection: 'row', gap: space.xs },
  // In the middle of the first line.
  person: { paddingTop: 2 },
  shrink: { flexShrink: 1 },
  note: { fontStyle: 'italic' },
});
