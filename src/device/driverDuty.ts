import * as v from 'valibot';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';

const text = v.nullish(v.string());
/** A figure that only informs: damaged, it counts as missing. */
const figure = v.fallback(v.nullish(v.number()), null);
const time = v.fallback(text, null);

const locationSchema = v.looseObject({
  lat: v.number(),
  lng: v.number(),
  recorded_at: time,
  speed_mps: figure,
});
/** The driver's last position that the backend knows. */
export type DutyLocation = v.InferOutput<typeof locationSchema>;

export const dutySchema = v.looseObject({
  runtime: v.nullish(
    v.looseObject({
      is_online: v.optional(v.unknown()),
      seconds_until_fatigue_limit: figure,
      max_online_hours: figure,
      mandatory_break_hours: figure,
    }),
  ),
  duty: v.nullish(
    v.looseObject({
      current_session_id: text,
      active_job_id: text,
      fatigue_cycle_started_at: time,
      last_qualifying_rest_at: time,
      fatigue_locked_at: time,
      fatigue_unlock_at: time,
    }),
  ),
  session: v.nullish(
    v.looseObject({ id: v.string(), session_status: text, ended_at: text, driver_user_id: text }),
  ),
  location: v.fallback(v.nullish(locationSchema), null),
});

export type DriverDuty = v.InferOutput<typeof dutySchema>;

export async function loadDriverDuty(api: ApiClient): Promise<DriverDuty> {
  const duty = v.safeParse(dutySchema, await api.request('/v1/driver/duty'));
  // Read as "offline", a damaged answer would end a driver's tracking in the middle of a trip.
  if (!duty.success) throw new ApiError('INVALID_SERVER_RESPONSE');
  return duty.output;
}

export const isOnline = ({ runtime }: DriverDuty): boolean => runtime?.is_online === true;

/** The duty session for which this driver's position may be reported: the expected one, where one is named. */
export function eligibleSession(record: DriverDuty, userId: string, expected?: string): string | null {
  const { session, duty } = record;
  const eligible =
    isOnline(record) &&
    session?.session_status === 'ACTIVE' &&
    !session.ended_at &&
    session.driver_user_id === userId &&
    duty?.current_session_id === session.id &&
    (expected === undefined || session.id === expected);
  return eligible ? session.id : null;
}
