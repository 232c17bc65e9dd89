import type { ReactNode } from 'react';
import { useBack } from '../../ui/layers/useBack';
import { CourierBookingView } from './CourierBookingView';
import { type CourierBookingProps, useCourierBooking } from './useCourierBooking';

type Props = CourierBookingProps & {
  /** What keeps the rider from booking. */
  notice?: ReactNode;
  onBack: () => void;
};

/** The page on which a rider sends a parcel. */
export function CourierBooking({ notice, onBack, ...props }: Props) {
  const booking = useCourierBooking(props);
  // The phone's back button leads from an address to the parcel, and from there back to the planner.
  useBack(() => {
    if (booking.inactive) return true;
    if (!booking.place) return false;
    booking.openPlace(null);
  });
  return <CourierBookingView booking={booking} notice={notice} onBack={onBack} />;
}
