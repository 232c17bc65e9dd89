import { ActivityIndicator } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { zar } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { Hint, minus, ShareBar, shareColors, Total } from './moneyKit';
import type { PastTripPartProps } from './PastTripView';
import { type DriverTripEarnings, recordedTotal, verifiedTip } from './tripEarnings';

/** How a trip's fare became what its driver earned. */
export function PastTripMoney({ job, earnings, onView, onRetryEarnings, onSupport }: PastTripPartProps) {
  const { data, loading, error } = earnings;
  const tip = verifiedTip(data);
  return (
    <>
      <Txt>{`${job.pickup_address || 'Pickup'} → ${job.dropoff_address || 'Destination'}`}</Txt>
      <Total
        title="Total trip earnings"
        figure={recordedTotal(data)}
        note={tip ? `Includes ${zar(tip)} verified tip` : undefined}
      />
      {loading && !data ? (
        <ActivityIndicator color={tones.driver.accent} aria-label="Loading earnings" />
      ) : null}
      {error ? (
        <DriverPanel>
          <Notice mood="bad" text="Could not load the recorded earnings." />
          <DriverAction secondary title="Try again" onPress={onRetryEarnings} />
        </DriverPanel>
      ) : null}
      {data?.breakdown ? (
        <Lines earnings={data} onTip={() => onView('tip')} />
      ) : !data || error ? null : (
        <DriverPanel>
          <Txt as="heading">Settlement pending</Txt>
          <Txt>
            No posted fare settlement for this trip yet. Confirmed independent credits, if any, are shown
            separately.
          </Txt>
          {tip ? (
            <DriverRow last icon="heart" label="View verified tip" onPress={() => onView('tip')} />
          ) : null}
        </DriverPanel>
      )}
      <Hint text="Recorded trip earnings are not confirmation of a bank payout. Cash tips handed directly to the driver are not counted in the in-app credit total." />
      <DriverAction
        secondary
        title="Get help with earnings"
        icon="help"
        onPress={() => onSupport('EARNINGS_PAYOUTS')}
      />
    </>
  );
}

function Lines({ earnings, onTip }: { earnings: DriverTripEarnings; onTip: () => void }) {
  const { breakdown, bonus_credited_cents: bonus, adjustment_credited_cents: adjustment } = earnings;
  const included = earnings.tips_already_included_cents;
  const tip = verifiedTip(earnings);
  return (
    <DriverPanel>
      <Txt as="heading" header>
        Fare breakdown
      </Txt>
      <ShareBar
        parts={[
          { label: 'Yours', cents: breakdown?.net_fare_earnings_cents, color: shareColors.net },
          { label: 'Service fee', cents: breakdown?.commission_cents, color: shareColors.fee },
          { label: 'Booking fee', cents: breakdown?.booking_fee_cents, color: shareColors.booking },
        ]}
      />
      <DriverRow label="Recorded passenger fare" value={zar(breakdown?.fare_cents)} />
      <DriverRow label="Service fee" value={minus(breakdown?.commission_cents)} />
      {breakdown?.booking_fee_cents ? (
        <DriverRow label="Booking fee" value={minus(breakdown.booking_fee_cents)} />
      ) : null}
      <DriverRow label="Net fare earnings" value={zar(breakdown?.net_fare_earnings_cents)} />
      <DriverRow
        label="Tip credited"
        icon="heart"
        value={tip ? `+${zar(tip)}` : 'No verified live tip'}
        onPress={onTip}
      />
      {bonus ? <DriverRow label="Bonuses credited" icon="gift" value={`+${zar(bonus)}`} /> : null}
      {adjustment ? <DriverRow label="Adjustments" icon="sliders" value={zar(adjustment)} /> : null}
      {included ? <DriverRow label="Tip already in net fare" value={minus(included)} /> : null}
      <DriverRow last label="Total recorded earnings" icon="wallet" value={recordedTotal(earnings)} />
      <Hint text="We do not estimate base, distance and time charge components where they were not separately recorded." />
    </DriverPanel>
  );
}

export function PastTripTip({ earnings, onView }: PastTripPartProps) {
  const cents = verifiedTip(earnings.data);
  const tip = earnings.data?.tip;
  return (
    <>
      {cents && tip ? (
        <>
          <Total icon="heart" title="Tip credited to this trip" figure={zar(cents)} />
          <DriverPanel>
            <DriverRow label="Tip credited" value={zar(cents)} />
            <DriverRow label="Payment method" value={tip.payment_method || 'Not confirmed'} />
            <DriverRow last={tip.entries.length === 0} label="Status" value="Credited" />
            {tip.entries.map((entry, index) => (
              <DriverRow
                key={entry.id}
                last={index === tip.entries.length - 1}
                label={dateZA(entry.credited_at)}
                detail={
                  entry.included_in_settlement
                    ? 'Already included in recorded fare'
                    : 'Additional verified credit'
                }
                value={zar(entry.amount_cents)}
              />
            ))}
          </DriverPanel>
          <DriverPanel blue>
            <Txt>Included in the trip earnings amount shown in VURO. The tip is never added twice.</Txt>
          </DriverPanel>
        </>
      ) : (
        <Total
          icon="heart"
          title="No verified tip credited"
          note="We’ll only show a tip after a live payment has been confirmed and posted. Test payments and cash tips are not credited in this view."
        />
      )}
      <DriverAction secondary title="Back to breakdown" onPress={() => onView('breakdown')} />
    </>
  );
}
