import { useState } from 'react';
import type { Point } from '../core/records/trip';
import type { OpenTripProps } from './tripRecords';

/** Whether a rider has the trip's help open. It stays open when the ride begins, which has another page. */
export function useTripHelp(active = true) {
  const [open, setOpen] = useState(false);
  if (open && !active) setOpen(false);
  return { open, setOpen };
}

export type RiderTripProps = OpenTripProps & {
  help: ReturnType<typeof useTripHelp>;
  /** The stop that the rider was choosing as the ride began. It is kept for the ride's page. */
  newStop: readonly [Point | null, (stop: Point | null) => void];
};
