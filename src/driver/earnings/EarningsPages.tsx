import { Txt } from '../../ui/base/Txt';
import { zar } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import { DriverAction, DriverEmpty, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { creditTitle, datesLabel, kindOf } from './earningsRecords';
import { type EarningsViewProps, openCredit } from './earningsState';
import { Hint, minus, ShareBar, shareColors, Total } from './moneyKit';

export function Overview(props: EarningsViewProps) {
  const { state, change } = props;
  const { data } = props.earnings;
  if (!data) return null;
  const { totals, items } = data;
  const tips = totals?.verified_tips_cents;
  return (
    <>
      <Total
        title={`${datesLabel(state.dates)}’s recorded earnings`}
        figure={zar(totals?.total_credited_cents)}
        note={
          tips && tips > 0
            ? `Includes ${zar(tips)} confirmed tips`
            : 'Confirmed posted amounts only; no example rewards'
        }
      />
      <DriverPanel>
        <ShareBar
          parts={[
            { label: 'Trips', cents: totals?.net_trip_earnings_cents, color: shareColors.net },
            { label: 'Tips', cents: tips, color: shareColors.tips },
            { label: 'Bonuses', cents: totals?.verified_bonuses_cents, color: shareColors.bonuses },
          ]}
        />
        <DriverRow label="Net trip fares" icon="car" value={zar(totals?.net_trip_earnings_cents)} />
        <DriverRow
          label="Tips credited"
          icon="heart"
          value={zar(tips)}
          detail={data.tips_live_verified ? undefined : 'No verified live tip credits recorded'}
        />
        <DriverRow
          label="Bonuses credited"
          icon="gift"
          value={zar(totals?.verified_bonuses_cents)}
          detail={data.bonuses_live_verified ? undefined : 'No verified paid bonus events recorded'}
        />
        <DriverRow
          last
          label="View earnings breakdown"
          icon="wallet"
          onPress={() => change({ page: 'breakdown' })}
        />
      </DriverPanel>
      {data.completed_settled_trips == null ? null : (
        <Txt muted>{`${data.completed_settled_trips} completed settled trips`}</Txt>
      )}
      <Txt as="heading" header>
        Recent earnings
      </Txt>
      {items.length === 0 ? (
        <DriverEmpty
          icon="chartBars"
          title="No earnings for these dates"
          description="Recorded credits will appear after a verified settlement is posted."
        />
      ) : (
        <DriverPanel>
          {items.slice(0, 3).map((credit, index, shown) => (
            <DriverRow
              key={credit.id}
              last={index === shown.length - 1}
              icon={kindOf(credit).icon}
              label={creditTitle(credit)}
              detail={
                credit.kind === 'TRIP'
                  ? 'Posted trip settlement'
                  : credit.description || 'Confirmed posted credit'
              }
              value={zar(credit.amount_cents)}
              onPress={() => openCredit(credit, props)}
            />
          ))}
        </DriverPanel>
      )}
      <DriverAction secondary title="View earnings history" onPress={() => change({ tab: 'history' })} />
      <DriverPanel>
        <DriverRow
          last
          label="Payouts"
          icon="wallet"
          detail="View transfer status and history"
          onPress={() => change({ tab: 'payouts' })}
        />
      </DriverPanel>
      <Hint text="Earnings are not your available payout balance. Cash collected from passengers is not counted again as a pending bank transfer." />
    </>
  );
}

export function Breakdown({ earnings, state, change }: EarningsViewProps) {
  if (!earnings.data) return null;
  const { totals } = earnings.data;
  const included = totals?.tips_already_included_cents;
  return (
    <>
      <Txt as="title" header>
        Earnings breakdown
      </Txt>
      <Total
        title={`Total earnings · ${datesLabel(state.dates)}`}
        figure={zar(totals?.total_credited_cents)}
      />
      <DriverPanel>
        <DriverRow
          label="Trip fares (recorded passenger totals)"
          icon="car"
          value={zar(totals?.trip_fares_cents)}
        />
        <DriverRow label="Service fees (recorded)" icon="wallet" value={minus(totals?.service_fees_cents)} />
        {totals?.booking_fees_cents ? (
          <DriverRow label="Booking fees (recorded)" icon="wallet" value={minus(totals.booking_fees_cents)} />
        ) : null}
        <DriverRow label="Net trip fares" icon="car" value={zar(totals?.net_trip_earnings_cents)} />
        <DriverRow label="Tips credited" icon="heart" value={zar(totals?.verified_tips_cents)} />
        <DriverRow label="Bonuses credited" icon="gift" value={zar(totals?.verified_bonuses_cents)} />
        <DriverRow label="Adjustments" icon="sliders" value={zar(totals?.verified_adjustments_cents)} />
        {included && included > 0 ? (
          <DriverRow label="Tips already in trip earnings" value={minus(included)} />
        ) : null}
        <DriverRow
          last
          label="Total recorded earnings"
          icon="wallet"
          value={zar(totals?.total_credited_cents)}
        />
      </DriverPanel>
      <Hint text="Totals are calculated from posted settlements and verified live credits only. Separate booking fees or other fare components may mean the passenger fare is not equal to net earnings plus service fees. A bank payout requires separate confirmation." />
      <DriverPanel>
        <DriverRow
          last
          label="View contributing trips"
          icon="car"
          onPress={() => change({ kind: 'TRIP', page: null, tab: 'history' })}
        />
      </DriverPanel>
    </>
  );
}

export function Credit({ state: { credit }, onOpenTrip }: EarningsViewProps) {
  if (!credit) return null;
  const { label, icon } = kindOf(credit);
  const { job_id } = credit;
  return (
    <>
      <Txt as="title" header>
        {label}
      </Txt>
      <Total icon={icon} title="Verified posted credit" figure={zar(credit.amount_cents)} />
      <DriverPanel>
        <DriverRow label="Type" value={label} />
        <DriverRow label="Credited" value={dateZA(credit.posted_at)} />
        <DriverRow last label="Description" value={credit.description || 'Confirmed credit'} />
      </DriverPanel>
      {credit.included_in_trip_settlement ? (
        <DriverPanel blue>
          <Txt>Already included in your trip’s total. Not added a second time.</Txt>
        </DriverPanel>
      ) : null}
      {job_id ? (
        <DriverAction secondary title="View related trip" onPress={() => onOpenTrip(job_id)} />
      ) : null}
    </>
  );
}
