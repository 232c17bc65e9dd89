import { View } from 'react-native';
import type { RideTier, RideTierCode } from '../../../trip/rideCatalogue';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import type { ChooseRideSheetProps } from '../../../ui/kits/ChooseRideSheet';
import { PlanScreen } from '../../../ui/kits/PlanScreen';
import { PlanCard, PlanLink } from '../../../ui/kits/planKit';
import { ErrorNotice } from '../../../ui/kits/riderKit';
import { dropQuote, type Plan, type PlanChange } from '../plan';
import { paymentLabel } from '../planPayment';
import { toNow } from '../planRoute';
import { RefreshRides } from '../RouteStep';
import { bakkieSelected, eligibleTiers, modifierOf, tierEligible } from '../rideChoice';
import type { RideEstimates } from '../rideEstimates';
import { toggleLuxury, togglePetFriendly, toggleRideShare } from '../rideFilters';
import { quoteMatches, quoteUsable, tierOf } from '../rideQuote';
import type { StepProps } from '../step';
import { ChooseRideFilters, ChooseRideFooter } from './ChooseRide';
import { RideChoiceCard } from './RideChoiceCard';

type Props = StepProps & {
  map: ChooseRideSheetProps['map'];
  estimates?: RideEstimates;
  /** Estimates are on their way. */
  estimating: boolean;
  /** The categories are being read for the first time. */
  loading: boolean;
  /** Stands here while the pickup is being found. */
  locating?: string;
  onQuote: (code: RideTierCode) => void;
  /** Applies a choice that has a price of its own. */
  onChoose: (choice: (plan: Plan) => PlanChange) => void;
  /** Applies one that narrows the list. */
  onFilter: (choice: (plan: Plan) => PlanChange) => void;
  onConfirm: () => void;
  /** Reads the categories anew, where that failed. */
  onRefresh?: () => void;
  /** Where parcels can be sent. */
  onSend?: () => void;
};

/** "Choose a ride": the map, and in a sheet the categories that fit the filters. */
export const RideStep = ({ map, ...props }: Props) => (
  <PlanScreen
    title=""
    step=""
    backLabel="Back to Where to?"
    onBack={props.onBack}
    disabled={props.busy}
    chooseRide={{ map, selected: <SelectedRide {...props} /> }}
    footer={<Footer {...props} />}
  >
    {props.notice}
    <Rides {...props} />
  </PlanScreen>
);

type PartProps = Omit<Props, 'map'>;

const Footer = ({ plan, offer, busy, locked, onChange, onLater, onConfirm }: PartProps) => (
  <ChooseRideFooter
    paymentLabel={paymentLabel(plan)}
    scheduled={plan.scheduled}
    busy={busy}
    disabled={locked || !offer.tiersCurrent || !tierEligible(plan, offer.tiers)}
    onPayment={() => onChange({ sheet: 'payment' })}
    onPreferences={() => onChange({ sheet: 'preferences', wishes: null })}
    onLater={onLater}
    onConfirm={onConfirm}
  />
);

function Rides(props: PartProps) {
  const { plan, offer, locked, onChange: change, onRefresh } = props;
  const eligible = eligibleTiers(plan, offer.tiers);
  const tooSmall = eligible.length < eligibleTiers({ ...plan, passengers: 1 }, offer.tiers).length;
  const bakkie = bakkieSelected(plan);
  const openSpecial = () => change({ sheet: 'special' });
  const notes = [
    plan.assisted &&
      'Assisted matches a CARE-capable Driver/vehicle for extra mobility support. No medical or wheelchair-accessibility promise and no added surcharge.',
    plan.rideShare &&
      'Ride Share shows the backend-authoritative 30% matched-fare discount. Leave now only; unsupported combinations remain blocked.',
    plan.petFriendly &&
      'Pet Friendly includes the backend-authoritative +R20 cleaning surcharge and matches opted-in Drivers only.',
    bakkie &&
      'Bakkie Passenger supports up to 3 passengers. The vehicle image is a nearest-match placeholder; actual passenger-seat capacity remains authoritative.',
    !plan.scheduled &&
      plan.quote?.priority_available === false &&
      'Priority is unavailable for this ride right now.',
  ].filter((note) => note !== false);
  return (
    <>
      <ErrorNotice message={props.error || props.standing} />
      <ChooseRideFilters
        passengers={plan.passengers}
        onPassengers={() => change({ sheet: 'passengers' })}
        specialActive={plan.assisted || bakkie || plan.women !== null}
        womenActive={plan.women !== null}
        petFriendly={plan.petFriendly}
        rideShare={plan.rideShare}
        luxuryOnly={plan.luxuryOnly}
        disabled={locked}
        onSpecial={openSpecial}
        onWomen={openSpecial}
        onPet={() => props.onChoose(togglePetFriendly)}
        onShare={() => props.onChoose(toggleRideShare)}
        onSend={props.onSend}
        onLuxury={() => props.onFilter(toggleLuxury)}
      />
      {!plan.pickup && props.locating ? (
        <Txt as="small" muted live>
          {props.locating}
        </Txt>
      ) : null}
      {props.estimating && eligible.length > 0 ? (
        <Txt as="small" muted live>
          Updating all category estimates…
        </Txt>
      ) : null}
      {plan.scheduled ? (
        <PlanLink
          start
          title="Leave now instead"
          icon="clock"
          disabled={locked}
          onPress={() => change(toNow)}
        />
      ) : null}
      {eligible.map((tier) => (
        <Category key={tier.code} tier={tier} {...props} />
      ))}
      {onRefresh ? (
        <RefreshRides disabled={props.busy} onPress={onRefresh} />
      ) : eligible.length === 0 && !props.loading ? (
        <ErrorNotice message="No eligible category fits the current passenger count and filters. Remove a blocking filter or edit passengers." />
      ) : null}
      {tooSmall ? (
        <Txt as="small" muted>{`Only cars with ${plan.passengers} seats or more are shown.`}</Txt>
      ) : null}
      <Txt as="caption" muted center>
        Vehicle illustration · Actual assigned car and colour are shown after matching.
      </Txt>
      {plan.groupRideOnly ? (
        <PlanCard>
          <Txt as="small" muted>
            Ride together · Showing XL, XXL, XL Luxury and XXL Luxury. Passenger count was not changed.
          </Txt>
          <PlanLink
            start
            title="Show all rides"
            disabled={locked}
            onPress={() => change((now) => ({ ...dropQuote(now), groupRideOnly: false }))}
          />
        </PlanCard>
      ) : null}
      {notes.map((note) => (
        <Txt key={note} as="small" muted>
          {note}
        </Txt>
      ))}
    </>
  );
}

type CategoryProps = Pick<
  Props,
  'plan' | 'offer' | 'estimates' | 'busy' | 'locked' | 'serverNow' | 'onQuote'
> & { tier: RideTier; compact?: boolean };

function Category({ tier, compact, ...props }: CategoryProps) {
  const { plan, offer, busy, locked } = props;
  const selected = tier.code === plan.tierCode;
  return (
    <RideChoiceCard
      tier={tier}
      passengers={plan.passengers}
      selected={selected}
      quote={quoteMatches(plan, offer) ? plan.quote : null}
      estimate={props.estimates?.byTier[tier.code]}
      queue={plan.queue}
      scheduled={plan.scheduled}
      busy={busy && selected}
      modifier={modifierOf(plan, tier.code)}
      compact={compact}
      disabled={locked || !offer.tiersCurrent}
      onPress={() => {
        if (!selected || !quoteUsable(plan, offer, props.serverNow())) props.onQuote(tier.code);
      }}
    />
  );
}

/** What stands for the list while its sheet is down. */
function SelectedRide({ error, ...props }: PartProps) {
  const { plan, offer } = props;
  const tier = tierOf(offer, plan.tierCode);
  return (
    <View style={{ gap: space.s }}>
      {tier && tierEligible(plan, offer.tiers) ? (
        <Category compact tier={tier} {...props} />
      ) : (
        <PlanCard>
          <Txt muted>Choose an available ride to continue.</Txt>
        </PlanCard>
      )}
      <ErrorNotice message={error} />
    </View>
  );
}
