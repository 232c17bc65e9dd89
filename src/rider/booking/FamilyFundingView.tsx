import { View } from 'react-native';
import { serviceTimeLabel } from '../../trip/schedule';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FootedPage } from '../../ui/FootedPage';
import { walletMoney } from '../../ui/formats/walletMoney';
import { PlanButton, PlanCard, PlanLink, PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Loading } from '../../ui/Loading';
import type { FamilyFundingReview, FundingScope } from '../family/familyOptions';

export type FundingLoad = 'loading' | 'error' | FamilyFundingReview;

type Props = {
  load: FundingLoad;
  scope: FundingScope;
  onBack: () => void;
  onCash: () => void;
  onRefresh: () => void;
};

/** What the family's owner allows for this trip, before any money could move. */
export function FamilyFundingView({ load, scope, onBack, onCash, onRefresh }: Props) {
  const review = typeof load === 'object' ? load : null;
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
            <PlanLink start title="Refresh funding permission" onPress={onRefresh} />
          </PlanCard>
        </PlanSection>
      ) : null}
    </FootedPage>
  );
}

function permission({ quote_active, reservation_eligible }: FamilyFundingReview): string {
  if (!quote_active) return 'This estimate has expired. Return and refresh it before reviewing again.';
  return reservation_eligible
    ? 'At the last check, reservation permission was available for this trip. It does not confirm payment or enable booking.'
    : 'This wallet option is unavailable for this trip. Ask the Family owner to check their settings.';
}
