import { jobs, mean, type Rating, ratings, type User } from '../world.ts';
import { vehicleOf } from './vehicles.ts';

// What riders think of a driver. Who said what, and of which ride, stays between the rider and the service.

/** The latest hundred count, the newest first. */
const given = (driver: User) =>
  [...ratings.values()]
    .filter(({ rated_user_id }) => rated_user_id === driver.id)
    .toSorted((one, other) => other.submitted_at.localeCompare(one.submitted_at));

/** How often each thing was said, the most frequent first. */
function tally(all: Rating[]) {
  const tags = Map.groupBy(
    all.flatMap(({ tags }) => tags),
    (tag) => tag,
  );
  return [...tags]
    .map(([label, said]) => ({ label, count: said.length }))
    .toSorted((one, other) => other.count - one.count);
}

const ofCar = /car|clean/i;

export function ratingDetails(driver: User) {
  const all = given(driver).slice(0, 100);
  const { id, make, model, registration_number } = vehicleOf(driver);
  const inCar = all.filter(({ job_id }) => jobs.get(job_id)?.vehicle_id === id);
  return {
    count: all.length,
    average: mean(all.map(({ score }) => score)),
    breakdown: Object.fromEntries(
      [5, 4, 3, 2, 1].map((stars) => [stars, all.filter(({ score }) => score === stars).length]),
    ),
    feedback: {
      appreciated: tally(all.filter(({ score }) => score === 5)),
      suggestions: tally(all.filter(({ score }) => score < 5)),
    },
    vehicle: id
      ? {
          name: `${make} ${model}`,
          registration_number,
          // Riders say what a car is like, and give it no stars.
          average: null,
          count: 0,
          tags: tally(inCar)
            .map(({ label }) => label)
            .filter((label) => ofCar.test(label)),
        }
      : null,
  };
}

const recentMs = 30 * 86_400_000;

/** What riders liked best, of all time or of the last thirty days. */
export function compliments(driver: User, recent: boolean, now: number) {
  const categories = tally(
    given(driver).filter(
      ({ score, submitted_at }) => score === 5 && (!recent || now - Date.parse(submitted_at) < recentMs),
    ),
  );
  return { total: categories.reduce((sum, { count }) => sum + count, 0), categories };
}
