import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { zar } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import {
  DriverAction,
  DriverDropdown,
  DriverEmpty,
  DriverPanel,
  DriverRow,
  DriverSegment,
} from '../../ui/kits/driverKit';
import { TextLink } from '../../ui/TextLink';
import { Breakdown, Credit, Overview } from './EarningsPages';
import { creditTitle, datesLabel, kindOf } from './earningsRecords';
import { type EarningsState, type EarningsViewProps, openCredit, type Read } from './earningsState';
import { Hint } from './moneyKit';
import { PayoutDetail, PayoutFilters, PayoutSummary } from './PayoutPages';
import { fitsPayout } from './payoutFilter';

const tabs = [
  { id: 'overview', title: 'Overview' },
  { id: 'history', title: 'History' },
  { id: 'payouts', title: 'Payouts' },
] as const;
const kinds = [
  { id: 'All', title: 'All earning types' },
  { id: 'TRIP', title: 'Trip fares' },
  { id: 'TIP', title: 'Credited tips' },
  { id: 'BONUS', title: 'Bonuses' },
  { id: 'ADJUSTMENT', title: 'Adjustments' },
] as const;

/** Where the driver is: a tab's own page, or one opened from it. */
const placeOf = ({ tab, page, payout }: EarningsState) =>
  (page === 'payoutDetail' && !payout ? null : page) ?? tab;

export function EarningsView(props: EarningsViewProps) {
  const { state, header } = props;
  const place = placeOf(state);
  const rows = place === 'history' ? creditRows(props) : place === 'payoutHistory' ? payoutRows(props) : [];
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.page}>
        {header}
        <FlatList
          // Each page begins at its top.
          key={place}
          style={styles.page}
          contentContainerStyle={styles.content}
          data={rows}
          keyExtractor={({ id }) => id}
          // A month may hold a thousand credits: only those near the screen are drawn.
          initialNumToRender={10}
          windowSize={7}
          ListHeaderComponent={<Head {...props} />}
          renderItem={({ item: { id, ...row } }) => (
            <DriverPanel>
              <DriverRow last {...row} />
            </DriverPanel>
          )}
          ListFooterComponent={<Foot {...props} empty={rows.length === 0} />}
        />
      </View>
    </ToneProvider>
  );
}

const creditRows = (props: EarningsViewProps) =>
  (props.earnings.data?.items ?? [])
    .filter(({ kind }) => props.state.kind === 'All' || kind === props.state.kind)
    .map((credit) => ({
      id: credit.id,
      icon: kindOf(credit).icon,
      label: creditTitle(credit),
      detail: credit.description || dateZA(credit.posted_at),
      value: zar(credit.amount_cents),
      onPress: () => openCredit(credit, props),
    }));

const payoutRows = ({ payouts, state, onOpenPayout }: EarningsViewProps) =>
  (payouts.data?.payouts ?? [])
    .filter((payout) => fitsPayout(payout, state.payouts))
    .map((payout) => ({
      id: payout.id,
      label: dateZA(payout.requested_at),
      detail: payout.payout_status,
      value: zar(payout.amount_cents),
      onPress: () => onOpenPayout(payout),
    }));

function Head(props: EarningsViewProps) {
  const { state, change, onBack } = props;
  const place = placeOf(state);
  return (
    <View style={styles.part}>
      {state.page ? (
        <View style={styles.back}>
          <TextLink title="‹ Back" label="Back to earnings" onPress={onBack} />
        </View>
      ) : (
        <>
          <Txt as="title" header>
            Earnings
          </Txt>
          <DriverSegment options={tabs} value={state.tab} onChange={(tab) => change({ tab, message: '' })} />
        </>
      )}
      {place === 'overview' || place === 'history' ? <DatesChoice {...props} /> : null}
      {place === 'history' ? (
        <DriverDropdown
          label="All earning types"
          icon="filter"
          options={kinds}
          value={state.kind}
          onChange={(kind) => change({ kind })}
        />
      ) : null}
      {place === 'overview' || place === 'history' || place === 'breakdown' ? (
        <Reading
          {...props.earnings}
          text="Couldn’t load your earnings. Try again."
          onRetry={props.onRetryEarnings}
        />
      ) : place !== 'credit' ? (
        <Reading {...props.payouts} text="Couldn’t load payouts. Try again." onRetry={props.onRetryPayouts} />
      ) : null}
      {place === 'overview' ? <Overview {...props} /> : null}
      {place === 'breakdown' ? <Breakdown {...props} /> : null}
      {place === 'credit' ? <Credit {...props} /> : null}
      {place === 'payouts' ? <PayoutSummary {...props} /> : null}
      {place === 'payoutHistory' ? <PayoutFilters {...props} /> : null}
      {place === 'payoutDetail' ? <PayoutDetail {...props} /> : null}
    </View>
  );
}

function DatesChoice({ state: { dates }, change, onDates }: EarningsViewProps) {
  const custom = datesLabel({ period: 'custom', range: dates.range });
  return (
    <DriverDropdown
      label="Choose dates"
      value={dates.period}
      options={[
        { id: 'today', title: 'Today' },
        { id: 'week', title: 'This week' },
        { id: 'custom', title: custom },
      ]}
      onChange={(period) => (period === 'custom' ? onDates() : change({ dates: { period, range: null } }))}
    />
  );
}

type ReadingProps = Read<unknown> & { text: string; onRetry: () => void };
const Reading = ({ data, error, loading, text, onRetry }: ReadingProps) => (
  <>
    {error ? (
      <DriverPanel>
        <Notice mood="bad" text={text} />
        <DriverAction secondary title="Try again" onPress={onRetry} />
      </DriverPanel>
    ) : null}
    {loading && !data ? <ActivityIndicator color={tones.driver.accent} aria-label="Loading" /> : null}
  </>
);

function Foot({ empty, state, earnings, payouts }: EarningsViewProps & { empty: boolean }) {
  const place = placeOf(state);
  if (place === 'history')
    return (
      <View style={styles.part}>
        {empty && earnings.data ? (
          <DriverEmpty
            icon="chartBars"
            title="No earnings for these dates"
            description="Choose another date range or earning type to see your recorded credits."
          />
        ) : null}
        <Hint text="Tip amounts already included in a trip settlement are never counted again in the total." />
      </View>
    );
  if (place !== 'payoutHistory' || !empty || !payouts.data) return null;
  return (
    <DriverEmpty
      icon="wallet"
      title={payouts.data.payouts.length ? 'No payouts for these dates' : 'No payouts yet'}
      description="Only verified recorded transfers appear here."
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.page },
  content: { flexGrow: 1, gap: space.m, padding: space.l },
  part: { gap: space.l },
  back: { alignItems: 'flex-start', marginBottom: -space.s },
});
