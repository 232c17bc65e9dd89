import { View } from 'react-native';
import { serviceTimeLabel } from '../../trip/schedule';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { walletMoney } from '../../ui/formats/money';
import { IconTile } from '../../ui/IconTile';
import { PlanButton, PlanCard, PlanLink, PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { FootedPage } from '../../ui/page/FootedPage';
import type { FamilyFundingReview, FundingScope } from '../family/familyOptions';
import type { TripFareReview } from '../family/payments/farePermission';

/** What the owner allows: to set the price aside, and to pay the fare from that. */
export type FundingLoad = 'loading' | 'error' | { review: FamilyFundingReview; fare: TripFareReview };

type Props = {
  load: FundingLoad;
  scope: FundingScope;
  disabled: boolean;
  agreed: boolean;
  onAgree: (agreed: boolean) => void;
  onBack: () => void;
  onCash: () => void;
  onRefresh: () => void;
};

/** What the family's owner allows for this trip, before any money could move. */
export function FamilyFundingView({ load, scope, onBack, onCash, onRefresh, ...tick }: Props) {
  const { review, fare } = typeof load === 'object' ? load : { review: null, fare: null };
  const { scheduledPickup, queue } = scope;
  return (
    <FootedPage
      top={
        <RiderMenuHeader title="Review Family payment" backLabel="Back to your ride review" onBack={onBack} />
      }
      footer={
        <>
          <PlanButton title="Choose cash instead" onPress={onCash} />
          <PlanButton secondary title="Keep Family wallet selected" onPress={onBack} />
        </>
      }
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: space.m }}>
        <IconTile icon="wallet" size={44} />
        <View>
          <Pill text="Booking unavailable" />
        </View>
      </View>
      <PlanSection
        title={review?.family_label ?? 'Family wallet'}
        subtitle="Review how this payment option applies to your selected trip."
      >
        <Notice
          icon="lock"
          text="Family wallet rides are not available yet. Reviewing this option does not reserve money, pay a fare or request a driver."
        />
      </PlanSection>
      <PlanSection title="Your selected trip">
        <PlanCard>
          {review ? (
            <>
              <Txt>{`Pickup: ${review.pickup_address ?? 'Pickup unavailable'}`}</Txt>
              <Txt>{`Destination: ${review.dropoff_address ?? 'Destination unavailable'}`}</Txt>
            </>
          ) : null}
          <View>
            <Txt muted>Reviewed estimate</Txt>
            <Txt as="title">{walletMoney(scope.amountCents)}</Txt>
          </View>
          <Txt>
            {scheduledPickup
              ? `Scheduled pickup · ${serviceTimeLabel(scheduledPickup)} SAST`
              : `Leaving now · ${queue === 'PRIORITY' ? 'Priority' : 'Standard'}`}
          </Txt>
          <Txt>{review ? `Traveller: You · ${review.family_label}` : 'Traveller: You'}</Txt>
          <Txt as="small" muted>
            Paying profile: Family wallet. This does not grant access to the owner’s balance or payment
            methods.
          </Txt>
        </PlanCard>
      </PlanSection>
      {load === 'loading' ? <Loading text="Checking current Family funding permission…" /> : null}
      {load === 'error' ? (
        <>
          <PlanProblem error="Family funding permission couldn’t be confirmed. Your payment choice has not been changed." />
          <PlanButton secondary title="Retry funding check" onPress={onRefresh} />
        </>
      ) : null}
      {review ? (
        <PlanSection title="Wallet reservation permission">
          <PlanCard>
            <Txt>{permission(review)}</Txt>
            <Txt as="small" muted>
              The owner’s balance, wallet identifier and other members are private.
            </Txt>
          </PlanCard>
        </PlanSection>
      ) : null}
      {fare ? (
        <PlanSection title="Final fare permission">
          <PlanCard>
            <Txt>
              {fare.permission_available
                ? 'The owner has saved separate permission to use the reserved estimate. Booking and settlement are still unavailable.'
                : 'Final fare permission is unavailable for this trip. The Family owner must review it separately.'}
            </Txt>
            <Txt as="small" muted>
              Any future use is limited to this trip’s reserved estimate. Extra collections, automatic
              top-ups, debt and cash fallback are not authorised.
            </Txt>
          </PlanCard>
        </PlanSection>
      ) : null}
      {load === 'loading' ? null : <PlanLink start title="Refresh funding permission" onPress={onRefresh} />}
      <CheckBox
        label="I understand a future reservation would reduce the available Family wallet balance. This review does not authorise a charge, create a booking or record payment success."
        spoken="Review the reservation-only terms for this trip"
        value={tick.agreed}
        disabled={tick.disabled || !review?.quote_active}
        onChange={tick.onAgree}
      />
      <PlanButton secondary title="Family wallet booking unavailable" disabled onPress={onBack} />
    </FootedPage>
  );
}

function permission({ quote_active, reservation_eligible }: FamilyFundingReview): string {
  if (!quote_active) return 'This estimate has expired. Return and refresh it before reviewing again.';
  return reservation_eligible
    ? 'At the last check, reservation permission was available for this trip. It does not confirm payment or enable booking.'
    : 'This wallet option is unavailable for this trip. Ask the Family owner to check their settings.';
}
