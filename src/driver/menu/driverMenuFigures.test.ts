import {
  acceptanceFigure,
  menuPerformance,
  menuRating,
  ratingFigure,
  scoreFigure,
} from './driverMenuFigures';

const basis = {
  ok: true,
  contract: 'VURO_DRIVER_MENU_PERFORMANCE_V1',
  driver_score_basis: 'RIDER_TO_DRIVER_70_RECENT20_30_LAST100',
  driver_score_window: 100,
  driver_score_recent_window: 20,
  driver_score_informational_only: true,
  acceptance_basis: 'RECORDED_STANDARD_OFFER_DECISIONS_ALL_TIME',
  acceptance_penalty_applied: false,
};
const offers = (accepted_offers: number, declined_offers: number, acceptance_rate: number | null) => ({
  accepted_offers,
  declined_offers,
  responded_offers: accepted_offers + declined_offers,
  acceptance_rate,
});
const score = (
  driver_score: number | null,
  driver_score_status: string,
  driver_score_rating_count: number | null,
  driver_score_recent_count: number | null,
) => ({ driver_score, driver_score_status, driver_score_rating_count, driver_score_recent_count });

const ready = score(88, 'READY', 30, 20);
const few = offers(3, 1, 75);

test.each([
  ['a rate without offers', { ...ready, ...offers(0, 0, 0) }, false],
  ['no rate without offers', { ...ready, ...offers(0, 0, null) }, true],
  ['3 of 4', { ...ready, ...few }, true],
  ['an exact half rounds up', { ...ready, ...offers(1, 7, 13) }, true],
  ['an exact half rounded down', { ...ready, ...offers(1, 7, 12) }, false],
  ['2 of 3', { ...ready, ...offers(2, 1, 67) }, true],
  ['offers that do not add up', { ...ready, ...few, responded_offers: 5 }, false],
  ['12 ratings', { ...few, ...score(88, 'PROVISIONAL', 12, 12) }, true],
  ['12 ratings called ready', { ...few, ...score(88, 'READY', 12, 12) }, false],
  ['more ratings than the window', { ...few, ...score(88, 'READY', 101, 20) }, false],
  ['a score from 4 ratings', { ...few, ...score(88, 'PROVISIONAL', 4, 4) }, false],
  ['too few ratings', { ...few, ...score(null, 'INSUFFICIENT_RATINGS', 3, 3) }, true],
  ['no ratings', { ...few, ...score(null, 'NOT_RATED', 0, 0) }, true],
  ['enough ratings and no score', { ...few, ...score(null, 'READY', 30, 20) }, false],
  ['ratings unavailable', { ...few, ...score(null, 'UNAVAILABLE', null, null) }, true],
  ['a score that is unavailable', { ...few, ...score(88, 'UNAVAILABLE', null, null) }, false],
  ['no score at all', { ...few, ...score(null, 'NOT_CONFIGURED', 7, null), driver_score_window: 5 }, true],
  ['another window', { ...few, ...ready, driver_score_window: 5 }, false],
  ['a penalty', { ...few, ...ready, acceptance_penalty_applied: true }, false],
])('performance with %s', (_, record, accepted) => {
  expect(menuPerformance({ ...basis, ...record }) !== null).toBe(accepted);
});

test('the figures say what is known, also to a screen reader', () => {
  const performance = (record: object) => menuPerformance({ ...basis, ...few, ...record });
  expect(scoreFigure(performance(score(70, 'PROVISIONAL', 12, 12)))).toEqual({
    value: '70/100',
    caption: 'Provisional score',
    spoken: 'Provisional driver score 70/100, based on 12 rider ratings',
  });
  expect(scoreFigure(performance(ready)).spoken).toBe('Driver score 88/100');
  expect(scoreFigure(performance(score(null, 'INSUFFICIENT_RATINGS', 3, 3)))).toEqual({
    value: '—',
    caption: 'Driver score',
    spoken: 'Driver score unavailable: 3 of 5 required rider ratings received',
  });
  expect(scoreFigure(null).spoken).toBe('Driver score unavailable');
  expect(acceptanceFigure(performance(ready))).toMatchObject({
    value: '75%',
    spoken:
      'Acceptance rate 75%, based on 4 accepted or declined standard-trip offers. Declining an offer carries no penalty.',
  });
  expect(acceptanceFigure(null).spoken).toBe('Acceptance rate unavailable');
});

test.each([
  [{ count: 12, average: 4.5 }, '★ 4.5', 'Rated by passengers: 4.5'],
  [{ count: 0, average: null }, '—', 'Not rated yet'],
  [{ count: 3, average: null }, '—', 'Rating unavailable'],
  [{ count: 3, average: 5.5 }, '—', 'Rating unavailable'],
  [{ count: 3, average: 0.5 }, '—', 'Rating unavailable'],
  [{ average: 4 }, '—', 'Rating unavailable'],
])('the rating %j reads %s', (answer, value, spoken) => {
  expect(ratingFigure(menuRating(answer), false)).toMatchObject({ value, spoken });
  expect(ratingFigure(null, true).spoken).toBe('Loading rating');
});
