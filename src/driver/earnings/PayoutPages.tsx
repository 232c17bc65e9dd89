import { ActivityIndicator } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { zar } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import { DriverAction, DriverPanel, DriverRow, DriverSegment } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { type PayoutBasis, rangeText } from './earningsRecords';
import type { EarningsViewProps } from './earningsState';
import { Hint, minus, Total } from './moneyKit';

const statuses = [
  { id: 'All', title: 'All' },
  { id: 'PROCESSING', title: 'Processing' },
  { id: 'PAID', title: 'Paid' },
] as const;

export function PayoutSummary({ payouts, state, change, onOpenPayout }: EarningsViewProps) {
  const { data } = payouts;
  const account = data?.accounts.find(({ is_default }) => is_default)?.account_number_last4;
  const latest = data?.payouts[0];
  return (
    <>
      <Txt as="heading" header>
        Payouts
      </Txt>
      <Notice mood="bad" text={state.message} />
      {state.opening ? <ActivityIndicator color={tones.driver.accent} aria-label="Opening payout" /> : null}
      {data ? (
        <>
          <Total
            title="Available for payout"
            figure={data.available_balance_verified ? zar(data.available_for_payout_cents) : 'Not available'}
          />
          <HeldBack {...data} />
          <DriverPanel>
            <DriverRow label="Processing" value={zar(data.processing_cents)} />
            <DriverRow label="Pending clearance" value={zar(data.pending_clearance_cents)} />
            <DriverRow
              last
              label="Payout account"
              icon="wallet"
              value={account ? `••${account}` : 'Not configured'}
            />
          </DriverPanel>
        </>
      ) : null}
      <DriverAction secondary title="View payout history" onPress={() => change({ page: 'payoutHistory' })} />
      {latest ? (
        <DriverPanel>
          <Txt as="heading">Latest payout</Txt>
          <DriverRow
            last
            label={zar(latest.amount_cents)}
            detail={dateZA(latest.requested_at)}
            value={latest.payout_status}
            onPress={() => onOpenPayout(latest)}
          />
        </DriverPanel>
      ) : null}
      <Hint text="Recorded earnings are separate from your payout balance. No withdrawal or paid status is shown until verified by the payout system." />
    </>
  );
}

/** Why a payout is less than was earned, or nothing: the amounts add up to it. */
function HeldBack({ earned_beyond_cash_cents: earned, cash_fees_cents: fees }: PayoutBasis) {
  if (earned == null || !fees) return null;
  const short = fees > earned;
  return (
    <DriverPanel>
      <DriverRow label="Earned apart from cash" value={zar(earned)} />
      <DriverRow
        last={!short}
        label="Fees from cash trips"
        detail="Part of the cash that you kept"
        value={minus(fees)}
      />
      {short ? <DriverRow last label="Comes off your next payout" value={zar(fees - earned)} /> : null}
    </DriverPanel>
  );
}

export function PayoutFilters({ state, change, onPayoutDates }: EarningsViewProps) {
  const { range } = state.payouts;
  const choose = (next: Partial<typeof state.payouts>) => change({ payouts: { ...state.payouts, ...next } });
  return (
    <>
      <Txt as="title" header>
        Payout history
      </Txt>
      <DriverPanel>
        <DriverRow
          last
          label={range ? rangeText(range) : 'All dates'}
          icon="calendar"
          onPress={onPayoutDates}
        />
      </DriverPanel>
      {range ? (
        <DriverAction secondary title="Clear payout date filter" onPress={() => choose({ range: null })} />
      ) : null}
      <DriverSegment
        options={statuses}
        value={state.payouts.status}
        onChange={(status) => choose({ status })}
      />
    </>
  );
}

export function PayoutDetail({ state }: EarningsViewProps) {
  const { payout, links, opening, message } = state;
  if (!payout) return null;
  const { payout_status: status } = payout;
  const paid = status === 'PAID';
  return (
    <>
      <Txt as="title" header>
        Payout details
      </Txt>
      <Total title="Payout" figure={zar(payout.amount_cents)}>
        <Pill
          mood={paid ? 'good' : 'warn'}
          text={status === 'PROCESSING' ? 'Processing' : (status ?? 'Not available')}
        />
      </Total>
      <HeldBack {...payout} />
      <DriverPanel>
        <DriverRow label="Requested" value={dateZA(payout.requested_at)} />
        <DriverRow
          label="Destination"
          value={payout.account_last4 ? `Bank account •${payout.account_last4}` : 'Not available'}
        />
        <DriverRow label="Reference" value={payout.reference || 'Not available'} />
        <DriverRow label="Payout amount" value={zar(payout.amount_cents)} />
        <DriverRow
          last
          label="Related earnings"
          icon="car"
          value={links.length ? `${links.length} linked settlements` : 'No confirmed settlement links'}
        />
      </DriverPanel>
      {paid ? null : (
        <DriverPanel>
          <Txt as="heading">Not yet confirmed as paid</Txt>
          <Txt>A recorded processing status does not confirm delivery to your bank.</Txt>
        </DriverPanel>
      )}
      {opening ? <ActivityIndicator color={tones.driver.accent} aria-label="Loading details" /> : null}
      <Notice mood="bad" text={message} />
    </>
  );
}
