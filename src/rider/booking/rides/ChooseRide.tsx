import { ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '../../../ui/base/Press';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { Icon, type IconName } from '../../../ui/Icon';
import { PlanButton } from '../../../ui/kits/planKit';
import { people } from '../../payments/ReviewSummaries';

export type ChooseRideFiltersProps = {
  passengers: number;
  onPassengers: () => void;
  specialActive: boolean;
  womenActive: boolean;
  petFriendly: boolean;
  rideShare: boolean;
  luxuryOnly: boolean;
  disabled: boolean;
  onSpecial: () => void;
  onWomen: () => void;
  onPet: () => void;
  onShare: () => void;
  onLuxury: () => void;
  /** Where parcels can be sent. */
  onSend?: () => void;
};

export function ChooseRideFilters({ disabled, ...is }: ChooseRideFiltersProps) {
  const chip = (title: string, icon: IconName, onPress?: () => void, selected = false) =>
    onPress ? [{ title, icon, selected, onPress }] : [];
  return (
    // One line, so that the rides themselves show below it.
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      // Without a filter to press, a keyboard scrolls the row itself.
      tabIndex={disabled ? 0 : undefined}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {[
        ...chip(people(is.passengers), 'users', is.onPassengers),
        ...chip('Special rides', 'sparkles', is.onSpecial, is.specialActive),
        ...chip('Women', 'user', is.onWomen, is.womenActive),
        ...chip('Pet +R20', 'paw', is.onPet, is.petFriendly),
        ...chip('Share -30%', 'car', is.onShare, is.rideShare),
        ...chip('Luxury', 'crown', is.onLuxury, is.luxuryOnly),
        ...chip('Send', 'parcel', is.onSend),
      ].map(({ title, icon, selected, onPress }) => (
        <Press
          key={title}
          label={title}
          selected={selected}
          disabled={disabled}
          dim={[0.45, 0.7]}
          onPress={onPress}
          style={[styles.chip, selected && styles.chosen]}
        >
          <Icon name={icon} size={16} color={shared.deepAccent} />
          <Txt as="small" color={shared.deepAccent} style={{ fontWeight: selected ? '700' : '500' }}>
            {title}
          </Txt>
        </Press>
      ))}
    </ScrollView>
  );
}

export type ChooseRideFooterProps = {
  /** Names the chosen way to pay. */
  paymentLabel: string;
  scheduled: boolean;
  busy: boolean;
  disabled: boolean;
  onPreferences: () => void;
  /** Where there is more than cash to choose from. */
  onPayment?: () => void;
  onLater: () => void;
  onConfirm: () => void;
};

export function ChooseRideFooter({
  paymentLabel,
  scheduled,
  busy,
  disabled,
  onPreferences,
  onPayment,
  onLater,
  onConfirm,
}: ChooseRideFooterProps) {
  const locked = disabled || busy;
  return (
    <View style={styles.footer}>
      <View style={styles.actions}>
        <Action title="Preferences" icon="sliders" disabled={locked} onPress={onPreferences} />
        {onPayment ? (
          <Action title={paymentLabel} icon="paymentCard" disabled={locked} onPress={onPayment} />
        ) : null}
        <Action
          title={scheduled ? 'Scheduled' : 'Later'}
          icon="calendar"
          disabled={locked}
          onPress={onLater}
        />
      </View>
      <PlanButton
        title={busy ? 'Checking estimate…' : 'Confirm'}
        busy={busy}
        disabled={disabled}
        onPress={onConfirm}
      />
    </View>
  );
}

type ActionProps = { title: string; icon: IconName; disabled: boolean; onPress: () => void };
const Action = ({ title, icon, disabled, onPress }: ActionProps) => (
  <Press label={title} disabled={disabled} dim={[0.45, 0.68]} onPress={onPress} style={styles.action}>
    <Icon name={icon} size={16} color={tones.plan.accent} />
    <Txt as="caption" lines={1} style={styles.shrink}>
      {title}
    </Txt>
    <Icon name="chevron" size={12} color={tones.plan.muted} />
  </Press>
);

const styles = StyleSheet.create({
  strip: { flexGrow: 0, marginHorizontal: -space.l },
  chips: { gap: space.s, paddingHorizontal: space.l },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: tones.plan.line,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: tones.plan.accent, backgroundColor: shared.info.fill },
  footer: { gap: space.s },
  // Equal where they fit; with large text each takes the room that it needs.
  actions: { flexDirection: 'row', flexWrap: 'wrap' },
  action: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
  },
  shrink: { flexShrink: 1 },
});
