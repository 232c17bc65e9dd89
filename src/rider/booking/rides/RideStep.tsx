import { View } from 'react-native';
import type { RideTier } from '../../../trip/rideCatalogue';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { PlanCard, PlanLink } from '../../../ui/kits/planKit';
import { ErrorNotice } from '../../../ui/kits/riderKit';
import { dropQuote } from '../plan';
import { toSend } from '../planRoute';
import { RefreshRides } from '../RouteStep';
import { bakkieSelected, eligibleTiers, modifierOf, tierEligible } from '../rideChoice';
import { toggleLuxury, togglePetFriendly, toggleRideShare } from '../rideFilters';
import { quoteMatches, quoteUsable } from '../rideQuote';
import type { Planner } from '../useBooking';
import { ChooseRideFilters } from './ChooseRide';
import { RideChoiceCard } from './RideChoiceCard';

/** "Choose a ride": the filters and the categories that fit them. */
export function RideStep({ planner }: { planner: Planner }) {
  const { plan, offer, estimates, service, locked, change } = planner;
  const eligible = eligibleTiers(plan, offer.tiers);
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
      {/* On a small phone little more than this shows before the sheet is pulled up. */}
      <ErrorNotice
        message={planner.error || planner.scheduleError || service.catalogue.error || estimates.error}
      />
      <ChooseRideFilters
        specialActive={plan.assisted || bakkie || plan.women !== null}
        womenActive={plan.women !== null}
        petFriendly={plan.petFriendly}
        rideShare={plan.rideShare}
        luxuryOnly={plan.luxuryOnly}
        disabled={locked}
        onSpecial={openSpecial}
        onWomen={openSpecial}
        onPet={() => planner.choose(togglePetFriendly)}
        onShare={() => planner.choose(toggleRideShare)}
        onSend={service.sends ? () => change(toSend) : undefined}
        onLuxury={() => planner.run(async () => planner.change(toggleLuxury))}
      />
      {!plan.pickup && planner.pickup.locating ? (
        <Txt as="small" muted live>
          {planner.pickup.text}
        </Txt>
      ) : null}
      {estimates.loading && eligible.length > 0 ? (
        <Txt as="small" muted live>
          Updating all category estimates…
        </Txt>
      ) : null}
      {eligible.map((tier) => (
        <Category key={tier.code} tier={tier} planner={planner} />
      ))}
      {service.catalogue.error ? (
        <RefreshRides planner={planner} />
      ) : eligible.length === 0 && !service.catalogue.loading ? (
        <ErrorNotice message="No eligible category fits the current passenger count and filters. Remove a blocking filter or edit passengers." />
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

type CategoryProps = { planner: Planner; tier: RideTier; compact?: boolean };

function Category({ planner, tier, compact }: CategoryProps) {
  const { plan, offer, estimates, busy, locked, serverNow } = planner;
  const selected = tier.code === plan.tierCode;
  return (
    <RideChoiceCard
      tier={tier}
      passengers={plan.passengers}
      selected={selected}
      quote={quoteMatches(plan, offer) ? plan.quote : null}
      estimate={estimates.data?.byTier[tier.code]}
      queue={plan.queue}
      scheduled={plan.scheduled}
      busy={busy && selected}
      modifier={modifierOf(plan, tier.code)}
      compact={compact}
      disabled={locked || !offer.tiersCurrent}
      onPress={() => {
        if (!selected || !quoteUsable(plan, offer, serverNow())) void planner.quote(tier.code);
      }}
    />
  );
}

/** What stands for the list while its sheet is down. */
export const SelectedRide = ({ planner }: { planner: Planner }) => (
  <View style={{ gap: space.s }}>
    {planner.tier && tierEligible(planner.plan, planner.offer.tiers) ? (
      <Category compact planner={planner} tier={planner.tier} />
    ) : (
      <PlanCard>
        <Txt muted>Choose an available ride to continue.</Txt>
      </PlanCard>
    )}
    <ErrorNotice message={planner.error} />
  </View>
);
