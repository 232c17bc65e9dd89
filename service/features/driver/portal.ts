/*
 * Reports how a driver answers offers and is rated. Nothing is stored here; rates and score are
 * computed from the recorded answers and stars on each request.
 */
import { forDrivers } from '../../sessions.ts';
import { offerAnswers } from '../../trip/dispatch.ts';
import { ratingDetails } from '../../trip/driverRatings.ts';
import { mean, ratingsOf } from '../../world.ts';

export const routes = [
  forDrivers('GET', '/v1/driver/menu-performance', ({ user }) => {
    const { accepted, declined } = offerAnswers.get(user.id) ?? { accepted: 0, declined: 0 };
    // Three accepted and one declined give 75. With no answers the rate is null, which avoids
    // dividing by zero.
    const responded = accepted + declined;
    return {
      contract: 'VURO_DRIVER_MENU_PERFORMANCE_V1',
      acceptance_rate: responded ? Math.round((100 * accepted) / responded) : null,
      accepted_offers: accepted,
      declined_offers: declined,
      responded_offers: responded,
      acceptance_basis: 'RECORDED_STANDARD_OFFER_DECISIONS_ALL_TIME',
      acceptance_penalty_applied: false,
      ...score(ratingsOf(user)),
    };
  }),

  forDrivers('GET', '/v1/driver/rating-details', ({ user }) => ratingDetails(user)),
];

/** Out of a hundred: the latest twenty ratings weigh 70 %, the latest hundred 30 %. */
function score(stars: number[]) {
  // Relies on the newest ratings coming first.
  const recent = stars.slice(0, 20);
  // Means of 5 for the recent and 4 for all give 3.5 + 1.2 = 4.7 stars; times 20, that is a score
  // of 94.
  const weighted = 0.7 * (mean(recent) ?? 0) + 0.3 * (mean(stars) ?? 0);
  // Below five ratings there is no score, from five to nineteen it is provisional, and from twenty
  // on it is ready.
  const enough = stars.length >= 5;
  return {
    driver_score: enough ? Math.round(weighted * 20) : null,
    driver_score_status: enough
      ? stars.length < 20
        ? 'PROVISIONAL'
        : 'READY'
      : stars.length
        ? 'INSUFFICIENT_RATINGS'
        : 'NOT_RATED',
    driver_score_rating_count: stars.length,
    driver_score_recent_count: recent.length,
    driver_score_basis: 'RIDER_TO_DRIVER_70_RECENT20_30_LAST100',
    driver_score_window: 100,
    driver_score_recent_window: 20,
    driver_score_informational_only: true,
  };
}
