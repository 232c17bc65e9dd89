import { learnServiceTime, serviceTime } from './serviceTime';

const sent = Date.parse('2027-03-01T08:00:00Z');
const said = (seconds: number) => new Date(sent + seconds * 1000).toUTCString();

test.each([
  ['a phone that goes right stays right over a slow line', said(3), 8000, 0],
  ['one that is fast learns how much, as exactly as the line allows', said(-720), 200, -719_000],
  ['one that is slow, too', said(720), 200, 719_800],
  ['an answer without a time says nothing', null, 200, 0],
])('%s', (_, time, took, ahead) => {
  // Two answers that leave the estimate no room: both clocks agree.
  learnServiceTime(said(0), sent, sent);
  learnServiceTime(said(0), sent + 1000, sent + 1000);
  learnServiceTime(time, sent, sent + took);
  expect(serviceTime(sent) - sent).toBe(ahead);
});
