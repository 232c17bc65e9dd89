import * as v from 'valibot';
import { degrees, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';

// These fields decide whether a driver's position is reported: one may be missing, but an odd one refuses the answer.
const named = v.nullish(v.string());

const locationSchema = v.looseObject({
  lat: degrees,
  lng: degrees,
  recorded_at: text,
  speed_mps: number,
});
/** The driver's last position that the backend knows. */
export type DutyLocation = v.InferOutput<typeof locationSchema>;

export const dutySchema = v.looseObject({
  runtime: v.nullish(
    v.looseObject({
      is_online: v.optional(v.unknown()),
      seconds_until_fatigue_limit: number,
      max_online_hours: number,
      mandatory_break_hours: number,
    }),
  ),
  duty: v.nullish(
    v.looseObject({
      current_session_id: named,
      active_job_id: named,
      fatigue_cycle_started_at: text,
      last_qualifying_rest_at: text,
      fatigue_locked_at: text,
      fatigue_unlock_at: text,
    }),
  ),
  session: v.nullish(
    v.looseObject({ id: v.string(), session_status: named, ended_at: named, driver_user_id: named }),
  ),
  location: v.fallback(v.nullish(locationSchema), undefined),
});

export type DriverDuty = v.InferOutput<typeof dutySchema>;

export const dutyCall = '/v1/driver/duty';

export async function loadDriverDuty(api: ApiClient): Promise<DriverDuty> {
  // Read as "offline", a damaged answer would end a driver's tracking in the middle of a trip.
  return readAnswer(dutySchema, await api.request(dutyCall));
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
