import { useClockValue } from '../../core/useClock';
import { LocationPicker } from '../../maps/LocationPicker';
import { Layer } from '../../ui/layers/Layer';
import { RiderRidePaymentModal } from '../payments/RiderRidePaymentModal';
import { LocationPrompt } from './LocationPrompt';
import { type BookingSheet, choosePassengers, dropQuote, type Plan, type RidePreferences } from './plan';
import { dropoffTime, ridePaymentProps } from './planPayment';
import { isPriced, toNow, toScheduled } from './planRoute';
import { RiderSchedulePicker } from './RiderSchedulePicker';
import { bakkieSelected, firstStandard } from './rideChoice';
import { applySpecial, clearSpecial } from './rideFilters';
import { PassengersPage } from './rides/PassengersPage';
import { RiderRidePreferences } from './rides/RiderRidePreferences';
import { RiderSpecialRides } from './rides/RiderSpecialRides';
import type { Planner } from './useBooking';

const noWomenRides = 'Women rides require a Female declaration and an approved Security Check identity.';

/** What is chosen on a page or sheet of its own, over the home or the plan. */
export function BookingSheets({ planner, active }: { planner: Planner; active: boolean }) {
  const { plan, offer, busy, pickup, change, service } = planner;
  const shows = (sheet: BookingSheet) => active && plan.sheet === sheet;
  const close = () => change({ sheet: null });
  /** Closes the page only if the choice was taken. */
  const special = (choice: (now: Plan) => Partial<Plan>) =>
    planner.choose((now) => ({ ...choice(now), sheet: null }));
  const { data: women, error } = service.women;
  const { date, time } = plan.picked ?? plan;
  return (
    <>
      <LocationPrompt
        open={shows('location')}
        locating={pickup.locating}
        onLocate={planner.allowLocation}
        onManual={() => {
          change({ sheet: 'pickup' });
          pickup.say('Choose and name your pickup pin.');
        }}
        onClose={() => {
          close();
          pickup.say('You can choose pickup manually.');
        }}
      />
      {shows('pickup') ? (
        <LocationPicker label="Pickup" value={plan.pickup} onConfirm={pickup.choose} onClose={close} />
      ) : null}
      <RiderSchedulePicker
        visible={shows('schedule')}
        backLabel="Back to Choose a ride"
        policy={offer.policy}
        date={date}
        time={time}
        serverNow={planner.serverNow}
        onChange={(date, time) => change({ picked: { date, time } })}
        onConfirm={() => change(toScheduled)}
        onNow={plan.scheduled ? () => change(toNow) : undefined}
        onClose={close}
        onRefresh={() => void service.schedule.refresh()}
      />
      <RiderRidePreferences
        visible={shows('preferences')}
        value={plan.wishes ?? preferencesOf(plan)}
        disabled={busy}
        onChange={(wishes) => change({ wishes })}
        onClose={close}
        onSave={(preferences) =>
          change((now) => ({ ...dropQuote(now), ...preferences, autoQuote: now.open && isPriced(now) }))
        }
      />
      <Layer kind="sheet" open={shows('passengers')} label="Passengers" onClose={close}>
        <PassengersPage
          passengers={plan.passengers}
          seats={Math.max(1, ...offer.tiers.map((tier) => tier.max_passengers))}
          onChange={(count) => change((now) => choosePassengers(now, count))}
          onClose={close}
        />
      </Layer>
      <RiderRidePaymentModal
        {...ridePaymentProps(planner)}
        visible={shows('payment')}
        estimatedDropoff={useClockValue(() =>
          dropoffTime(
            plan,
            offer,
            planner.serverNow(),
            plan.quote?.duration_seconds ?? planner.estimates.data?.routeSeconds,
          ),
        )}
        onClose={close}
      />
      <RiderSpecialRides
        visible={shows('special')}
        passengers={plan.passengers}
        assistedAvailable={firstStandard(offer.tiers) !== undefined}
        assistedSelected={plan.assisted}
        bakkieAvailable={offer.tiers.some((tier) => tier.code === 'BAKKIE' && tier.bookable)}
        bakkieSelected={bakkieSelected(plan)}
        womenValue={plan.women}
        womenAvailable={offer.womenRides}
        womenReason={error || women === false ? noWomenRides : undefined}
        error={planner.error}
        disabled={busy}
        onClose={close}
        onApply={(kind) => special((now) => applySpecial(now, kind, offer))}
        onClear={() => {
          const clear = (now: Plan) => clearSpecial(now, offer.tiers);
          // The category of a Women ride stays and is priced anew; after the others the rider chooses one.
          if (plan.women) void special(clear);
          else change((now) => ({ ...clear(now), sheet: null }));
        }}
      />
    </>
  );
}

const preferencesOf = ({
  conversation,
  audio,
  musicRequest,
  luggageAssistance,
  assistanceNotes,
}: Plan): RidePreferences => ({ conversation, audio, musicRequest, luggageAssistance, assistanceNotes });
