import { nullish, number, object } from 'valibot';
import { timestamp } from '../../core/clock.ts';
import { read } from '../../core/read.ts';
import * as fields from '../../fields.ts';
import { forDrivers } from '../../sessions.ts';
import { type Case, casesOf, openCase, ownCase, requested } from '../../support/cases.ts';
import { drivenBy } from '../../trip/duty.ts';

const Alert = object({
  location: nullish(object({ lat: number(), lng: number(), recorded_at: fields.instant }), null),
});
const path = '/v1/driver/safety/panic';

// The panic button of a driver; the safety team takes the alert on the page /local/.
export const routes = [
  /** The newest one, however it ended. */
  forDrivers('GET', path, ({ user }) => {
    const [newest] = casesOf(user, 'PANIC_ALERT');
    return { incident: newest ? shown(newest) : null };
  }),
  forDrivers('POST', path, ({ user, json }) => {
    const { location } = read(Alert, json, 'INVALID_LOCATION');
    // The phone repeats it until it knows that it has arrived, each time from where it is by then.
    const about = requested(user, path, { request_id: json.request_id }, () =>
      openCase(user, 'PANIC_ALERT', {
        topic: 'PANIC',
        job_id: drivenBy(user)?.id ?? null,
        alert: { location, accidental_at: null },
      }),
    );
    if (location && about.alert) about.alert.location = location;
    return { incident: shown(about) };
  }),
  forDrivers('POST', `${path}/:id/accidental`, ({ user, params }) => {
    const about = ownCase(user, params.id, 'PANIC_ALERT');
    if (about.alert) about.alert.accidental_at ??= timestamp();
    return { incident: shown(about) };
  }),
];

const shown = ({ id, status, job_id, alert, created_at, updated_at }: Case) => ({
  id,
  status,
  location_shared: Boolean(alert?.location),
  trip_shared: job_id !== null,
  accidental_at: alert?.accidental_at ?? null,
  created_at,
  updated_at,
});
