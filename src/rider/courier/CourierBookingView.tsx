import type { ReactNode } from 'react';
import { CourierPriceCard } from '../../courier/CourierPriceCard';
import { timeOfDay } from '../../trip/timing';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanButton, PlanProblem } from '../../ui/kits/planKit';
import { Heading } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { InSight } from '../../ui/page/InSight';
import { CourierFormView } from './CourierFormView';
import type { CourierBookingState } from './useCourierBooking';

type Props = {
  booking: CourierBookingState;
  /** What keeps the rider from booking. */
  notice?: ReactNode;
  onBack: () => void;
};

/** Describes a parcel, shows what it costs, and asks for a courier at that price. */
export const CourierBookingView = ({ booking, notice, onBack }: Props) => (
  <PlanScreen
    title="Send with VURO"
    step="Delivery"
    backLabel="Back to Where to?"
    onBack={onBack}
    disabled={booking.inactive}
    resetKey="send"
    footer={<Footer booking={booking} />}
  >
    {notice}
    <Pill text="COURIER PRICE PREVIEW" />
    <Heading>Send or receive a parcel</Heading>
    <Txt muted>
      {booking.enabled
        ? 'Controlled Courier testing is available for your approved account. Review the fixed delivery price and conditional return fee before requesting.'
        : 'Courier bookings are not available yet. You can review a fixed delivery price and the conditional return fee.'}
    </Txt>
    <CourierFormView
      form={booking.form}
      place={booking.place}
      disabled={booking.inactive}
      onPlace={booking.openPlace}
      onChange={booking.change}
    />
    <PlanProblem error={booking.failure} standing={booking.error} />
    {booking.preview ? <Price booking={booking} /> : null}
    <PlanButton title="Back to rides" secondary disabled={booking.inactive} onPress={onBack} />
  </PlanScreen>
);

function Price({ booking }: Pick<Props, 'booking'>) {
  const { preview, expired, accepted, quote, inactive } = booking;
  if (!preview) return null;
  return (
    <>
      <InSight key={preview.id}>
        <Box pad={0} round={18} border={tones.plan.line}>
          <CourierPriceCard fare={preview.fare} />
        </Box>
      </InSight>
      <Txt muted live>
        {expired
          ? 'This price expired. Get a fresh price.'
          : `Valid until ${timeOfDay(preview.expires_at)}. Saving the quote does not extend this time.`}
      </Txt>
      <CheckBox
        label="I accept the fixed delivery price, conditional return fee and my responsibility as booker."
        spoken="I accept the delivery price and conditional return fee"
        value={accepted}
        disabled={inactive || expired || quote !== null}
        onChange={booking.accept}
      />
      {quote ? <Txt live>Fixed quote saved. No courier has been requested.</Txt> : null}
      {expired ? null : (
        <PlanButton
          secondary
          title="Get a fresh delivery price"
          disabled={inactive}
          onPress={booking.askPrice}
        />
      )}
    </>
  );
}

/** The next step towards the courier. */
function Footer({ booking }: Pick<Props, 'booking'>) {
  const { preview, quote, expired, accepted, bookable, inactive, busy } = booking;
  if (!preview) {
    return (
      <PlanButton
        title={busy ? 'Please wait…' : 'View delivery price'}
        busy={busy}
        disabled={inactive && !busy}
        onPress={booking.askPrice}
      />
    );
  }
  if (expired) {
    return (
      <PlanButton
        title="Get a fresh delivery price"
        busy={busy}
        disabled={inactive && !busy}
        onPress={booking.askPrice}
      />
    );
  }
  if (!quote) {
    return (
      <PlanButton
        title="Save this fixed quote"
        busy={busy}
        disabled={(inactive && !busy) || !accepted}
        onPress={booking.savePrice}
      />
    );
  }
  return (
    <PlanButton
      title={bookable || booking.checking ? 'Request courier' : 'Courier booking is not available yet'}
      busy={busy}
      disabled={(inactive && !busy) || !bookable}
      final
      onPress={booking.request}
    />
  );
}
