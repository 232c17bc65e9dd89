import { useState } from 'react';
import type { Point } from '../core/records/trip';
import type { OpenTripProps } from './tripRecords';

/** Whether a rider has the trip's help open. It stays so while another screen takes the trip over. */
export function useTripHelp(active = true) {
  const [open, setOpen] = useState(false);
  if (open && !active) setOpen(false);
  return { open, setOpen };
}

export type RiderTripProps = OpenTripProps & {
  help: ReturnType<typeof useTripHelp>;
  /** The stop that the rider was choosing as the ride began, and how to keep it. */
  newStop: readonly [Point | null, (stop: Point | null) => void];
};
