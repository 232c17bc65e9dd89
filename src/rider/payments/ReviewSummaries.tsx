import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ConversationPreference, choiceLabel, type Queue } from '../../core/records/trip';
import { Box } from '../../ui/base/Box';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { PlanCard, PlanLink } from '../../ui/kits/planKit';
import { useShort } from '../../ui/useShort';
import { type RiderEstimate, riderFareLines, riderPickupEstimate } from './riderEstimate';

export type RequestDetailsProps = {
  rideName: string;
  /** Names a special ride, such as "Pet Friendly · +R20". */
  rideModifier?: string;
  rideShare?: boolean;
  passengers: number;
  choice: ConversationPreference;
  queue: Queue;
  scheduled: boolean;
  /** As it is shown, with its zone. */
  pickupTime: string;
  disabled: boolean;
  onEdit: () => void;
  onSchedule: () => void;
};

export function RequestDetails({
  rideName,
  rideModifier,
  rideShare = false,
  passengers,
  choice,
  queue,
  scheduled,
  pickupTime,
  disabled,
  onEdit,
  onSchedule,
}: RequestDetailsProps) {
  const matching = rideShare ? 'Shared' : queue === 'PRIORITY' ? 'Priority' : 'Standard';
  return (
    <PlanCard>
      <View>
        <Headline
          title={`${rideName} · ${people(passengers)}`}
          end={<PlanLink title="Edit ride" disabled={disabled} onPress={onEdit} />}
        />
        {rideModifier ? <Special text={rideModifier} /> : null}
        {rideShare ? <Special text="Ride Share · 30% matched-fare discount" /> : null}
        <Txt as="small" muted>
          {`${choiceLabel(choice)} · ${matching} matching`}
        </Txt>
      </View>
      <View style={[styles.row, styles.divided]}>
        <Icon name={scheduled ? 'calendarClock' : 'clock'} color={tones.plan.accent} />
        <View style={styles.texts}>
          <Headline
            title={scheduled ? 'Scheduled pickup' : 'Leave now'}
            end={<PlanLink title="Edit time" disabled={disabled} onPress={onSchedule} />}
          />
          <Txt as="small" muted>
            {scheduled ? pickupTime : 'We’ll look for an eligible driver after you request.'}
          </Txt>
        </View>
      </View>
    </PlanCard>
  );
}

/** With large text there is no room beside the title, and `end` goes below it. */
const Headline = ({ title, end }: { title: string; end: ReactNode }) => (
  <View style={styles.amount}>
    <Txt as="value" style={styles.shrink}>
      {title}
    </Txt>
    <View style={styles.link}>{end}</View>
  </View>
);

const Special = ({ text }: { text: string }) => (
  <Txt as="small" color={tones.plan.accent}>
    {text}
  </Txt>
);

export const people = (count: number) => `${count} passenger${count === 1 ? '' : 's'}`;

export const totalOf = (quote: RiderEstimate, queue: Queue) =>
  queue === 'PRIORITY' ? quote.priority_total_cents : quote.standard_total_cents;

export type FareSummaryProps = { quote: RiderEstimate; queue: Queue };

export function FareSummary({ quote, queue }: FareSummaryProps) {
  const lines = riderFareLines(quote, queue) ?? [];
  return (
    <PlanCard>
      <Txt as="heading" header>
        Fare estimate
      </Txt>
      {lines.map(({ label, cents, subtract }) => (
        <View key={label} style={styles.amount}>
          <Txt muted style={styles.shrink}>
            {label}
          </Txt>
          <Txt style={styles.end}>{`${subtract ? '-' : ''}${money(cents)}`}</Txt>
        </View>
      ))}
      <View style={[styles.amount, lines.length > 0 && styles.divided]}>
        <Txt as="value" style={styles.shrink}>
          Estimated total
        </Txt>
        <Txt as="title" style={styles.end}>
          {money(totalOf(quote, queue))}
        </Txt>
      </View>
      {(quote.surge_multiplier ?? 1) > 1 ? (
        <Note text="Demand-based pricing is included in this estimate." />
      ) : null}
      {lines.length === 0 ? (
        <Note text="The displayed total comes from your trip estimate. An itemised breakdown is unavailable." />
      ) : null}
      <Note text="Pickup waiting, stop waiting and confirmed tolls may change your final fare." />
    </PlanCard>
  );
}

const Note = ({ text }: { text: string }) => (
  <Txt as="small" muted>
    {text}
  </Txt>
);

export type EstimateSummaryProps = FareSummaryProps & { scheduled: boolean; expired: boolean };

export function EstimateSummary({ quote, queue, scheduled, expired }: EstimateSummaryProps) {
  // Rounded by hand: some exact halves lie a hair below in binary.
  const km = (Math.round(quote.distance_meters / 100) / 10).toFixed(1);
  const minutes = Math.max(1, Math.ceil(quote.duration_seconds / 60));
  return (
    <ToneProvider value={tones.plan}>
      <Box pad={14} round={radius.m} fill={shared.info.fill} style={styles.box}>
        <Icon name={expired ? 'clock' : 'info'} color={tones.plan.accent} />
        <View style={styles.texts}>
          <Txt as="value">
            {expired ? 'Refresh your estimate' : `${km} km · about ${minutes} min journey`}
          </Txt>
          <Txt as="small">
            {expired
              ? 'This price has expired. Check a fresh estimate before requesting.'
              : riderPickupEstimate(quote, queue, scheduled)}
          </Txt>
          {expired || scheduled ? null : (
            <Txt as="caption" style={styles.plain}>
              Travel time excludes time to match a driver. Availability can change.
            </Txt>
          )}
        </View>
      </Box>
    </ToneProvider>
  );
}

const payments = {
  CASH: ['Cash', 'Pay your driver after the ride.'],
  CARD: ['Card', 'Your saved card is charged only after a driver accepts.'],
  FAMILY_WALLET: ['Family wallet', 'Review only · no funds reserved.'],
  open: ['Payment not chosen', 'Choose cash or a card before you order.'],
  share: ['Ride Share', '30% matched-fare estimate · payment collection is not connected in this phase.'],
} as const;

export type PlanTotalProps = {
  quote?: RiderEstimate | null;
  queue: Queue;
  expired: boolean;
  /** Null while it isn't chosen. */
  paymentMethod: 'CASH' | 'CARD' | 'FAMILY_WALLET' | null;
  rideShare?: boolean;
};

export function PlanTotal({ quote, queue, expired, paymentMethod, rideShare = false }: PlanTotalProps) {
  const [label, note] = payments[rideShare ? 'share' : (paymentMethod ?? 'open')];
  const short = useShort();
  const what = expired ? 'Expired estimate' : 'Estimated total';
  return (
    <ToneProvider value={tones.plan}>
      <View style={styles.amount}>
        <View style={[styles.total, short && styles.narrow]}>
          <Txt as="value">{short ? (expired ? what : label) : `${label} · ${what}`}</Txt>
          {short ? null : (
            <Txt as="small" muted>
              {note}
            </Txt>
          )}
        </View>
        <Txt as="title" style={styles.end}>
          {money(quote && totalOf(quote, queue))}
        </Txt>
      </View>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
  divided: { paddingTop: space.m, borderTopWidth: 1, borderTopColor: tones.plan.line },
  amount: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.m,
  },
  end: { marginLeft: 'auto' },
  // A link is higher than the line that it stands in.
  link: { marginLeft: 'auto', marginVertical: -6 },
  shrink: { flexShrink: 1 },
  total: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
  narrow: { flexBasis: 100 },
  box: { flexDirection: 'row' },
  plain: { fontWeight: '400', marginTop: space.xs },
});
