/*
 * Tells riders which of the trips they ask about were ordered through a family, answering in the
 * order of the ids sent.
 */
import { maxLength, minLength, pipe, regex, string } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { isFamilyRide } from '../family/bookings.ts';
import { forRiders } from '../sessions.ts';
import { jobs } from '../world.ts';

const uuid = '[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}';
const mostIds = 50;
/**
 * Fifty ids of 36 characters and 49 commas make 1849 characters, just inside the limit of 1850;
 * the pattern also refuses an empty entry or a trailing comma.
 */
const Ids = pipe(
  string(),
  minLength(1),
  maxLength(mostIds * 37),
  regex(new RegExp(`^${uuid}(,${uuid}){0,${mostIds - 1}}$`)),
);

// For whom the rider's trips were ordered, which the trips themselves don't say.
export const routes = [
  forRiders('GET', '/v1/rider/activity-context', ({ user, query }) => {
    const ids = read(Ids, query.get('ids')).split(',');
    return {
      contract: 'VURO_ACTIVITY_CONTEXT_2',
      owner_user_id: user.id,
      billing_integrated: false,
      live_location_shared: false,
      server_time: timestamp(),
      requested_job_ids: ids,
      contexts: ids.map((id) => {
        // An id that is unknown or belongs to another rider gets the same UNLABELLED answer as an
        // ordinary trip, so the answer doesn't tell them apart.
        const family = jobs.get(id)?.rider_user_id === user.id && isFamilyRide(id);
        return {
          job_id: id,
          order_category: family ? 'FAMILY' : null,
          source: family ? 'FAMILY_BOOKING' : 'UNLABELLED',
        };
      }),
    };
  }),
];
