import type { TripRole } from './termination';

export type Reason = readonly [code: string, label: string];

const EARLY_ENDING_REASONS: readonly Reason[] = [
  ['RIDER_REQUEST', 'Rider wants to finish here'],
  ['VEHICLE_ISSUE', 'Vehicle problem'],
  ['DRIVER_EMERGENCY', 'Driver emergency'],
  ['SAFETY_CONCERN', 'Safety concern'],
  ['ROUTE_PROBLEM', 'Route or access problem'],
  ['OTHER', 'Other reason'],
];
const RIDER_CANCEL_REASONS: readonly Reason[] = [
  ['CHANGE_OF_PLANS', 'Change of plans'],
  ['WRONG_PICKUP', 'Wrong pickup or destination'],
  ['WAIT_TOO_LONG', 'Waiting too long'],
  ['SAFETY_CONCERN', 'Safety concern'],
  ['DRIVER_PROBLEM', 'Problem with the driver'],
  ['OTHER', 'Other reason'],
];
const DRIVER_CANCEL_REASONS: readonly Reason[] = [
  ['VEHICLE_ISSUE', 'Vehicle problem'],
  ['DRIVER_EMERGENCY', 'Driver emergency'],
  ['PICKUP_INACCESSIBLE', 'Cannot access pickup'],
  ['UNSAFE_PICKUP_LOCATION', 'Unsafe pickup'],
  ['RIDER_SAFETY_CONCERN', 'Safety concern with rider'],
  ['OTHER', 'Other reason'],
];

export function terminationReasons(early: boolean, role: TripRole): readonly Reason[] {
  if (!early) return role === 'rider' ? RIDER_CANCEL_REASONS : DRIVER_CANCEL_REASONS;
  if (role === 'driver') return EARLY_ENDING_REASONS;
  return EARLY_ENDING_REASONS.map(([code, label]) => [
    code,
    code === 'RIDER_REQUEST' ? 'I want to finish here' : label,
  ]);
}

export const reasonIsComplete = (code: string, note: string) =>
  code !== '' && (code !== 'OTHER' || note.trim() !== '');
