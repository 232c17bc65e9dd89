/*
 * Checks the driver's help desk against a fake backend, after the plain functions for categories
 * and case lists. `setUp` gives each test its own desk with a report already written, and records
 * the bodies that its default answers receive. Several tests start a request, move the driver
 * elsewhere and only then await it, because a late answer must not undo what was done since. The
 * mocked picture picker is the one thing that all tests share.
 */
import { fakeBackend } from '../../core/fakeBackend';
import { createDriverHelp } from './driverHelp';
import { caseStatusText, isClosed, mergeCases } from './helpCases';
import {
  caseTopicName,
  composeDescription,
  helpCategories,
  searchHelp,
  suggestedHelp,
} from './helpCategories';
import { pickScreenshot } from './screenshot';

// Jest lifts this above the imports, so the desk already gets the fake picker when it loads.
jest.mock('./screenshot', () => ({ pickScreenshot: jest.fn(), tooLarge: 'too large' }));

const help = '/v1/driver/next/help/requests';
const safety = '/v1/driver/support/cases';
const named = (name: string) => helpCategories.find((each) => each.name === name) ?? null;
const names = (found: readonly { name: string }[]) => found.map(({ name }) => name);
type Sent = { request_id: string; description?: string; body?: string };

test('words lead to categories, and topics back to names', () => {
  expect(names(searchHelp('unhappy'))).toEqual(['App Issues', 'Complaints']);
  // The leading blank must not count, or nothing would match.
  expect(names(searchHelp(' fare'))).toEqual(['Fare Review']);
  expect(names(suggestedHelp('Other'))).toEqual([]);
  // The last topic has no category name of its own to go back to, so it gets the general wording.
  expect(['GENERAL', 'EARNINGS_PAYOUTS', 'SAFETY_CONCERN'].map(caseTopicName)).toEqual([
    'App Issues',
    'Fare Review',
    'Support issue',
  ]);
  const trips = named('Trip Issues');
  if (!trips) throw new Error('There is no such category.');
  // Blanks around the words go. An answer of nothing but blanks still leaves its question, with
  // nothing after the colon.
  expect(composeDescription(trips, ' Lost ', ' ')).toBe('Trip Issues: Lost\nWhat happened during the trip?:');
});

test('both kinds of cases make one list, each open until somebody closes it', () => {
  // The day is written behind a fixed 0, so it has to be a single digit.
  const at = (id: string, day: number) => ({ id, created_at: `2026-07-0${day}T08:00:00Z` });
  const merged = mergeCases([at('a', 1), at('b', 3)], [at('c', 2)]);
  // Newest first, across both kinds: day 3, day 2, day 1. Appending one list to the other would
  // put c last.
  expect(merged.map(({ id, kind }) => `${id} ${kind}`)).toEqual([
    'b HELP_CASE',
    'c SAFETY_CASE',
    'a HELP_CASE',
  ]);
  // Letter case doesn't matter, and a case without a status counts as open.
  expect(['resolved', 'REJECTED', 'AWAITING_DRIVER_RESPONSE', null].map(isClosed)).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(caseStatusText('AWAITING_DRIVER_RESPONSE')).toBe('Awaiting Driver Response');
});

/** A driver who has written something about a trip; the service takes it unless it is told otherwise. */
function setUp(category: string, answers: Parameters<typeof fakeBackend>[0] = {}) {
  const sent: Sent[] = [];
  const take = (id: string) => (body: unknown) => {
    sent.push(body as Sent);
    return { case: { id } };
  };
  // Answers are found by method and path. Those of the test come last, so they replace a default
  // with the same key; a replaced one no longer records into `sent` unless it does so itself.
  const backend = fakeBackend({
    [`POST ${help}`]: take('h1'),
    [`POST ${safety}`]: take('s1'),
    [`POST ${help}/h1/screenshot`]: {},
    [`POST ${help}/h1/messages`]: {},
    ...answers,
  });
  const desk = createDriverHelp(backend.api, async () => undefined);
  const ready = { description: 'Lost', tripId: 'j1', confirming: true };
  desk.change({
    ...ready,
    category: named(category),
    screenshot: { uri: '', base64: 'AA', mimeType: 'image/jpeg' },
  });
  // `ready` goes back to the test as well, so that it can check that a failed submission lost
  // nothing of it.
  return { ...backend, sent, desk, ready };
}

// In the third row the picture would be accepted, yet the notice says it could not be confirmed:
// for a safety case, no upload is even tried. That makes one call there, against two for a trip
// issue.
test.each([
  ['Trip Issues', 200, 'Case submitted and saved.'],
  ['Trip Issues', 500, 'Case saved, but the image attachment could not be confirmed.'],
  ['Safety Concern', 200, 'Case saved, but the image attachment could not be confirmed.'],
])('%s are filed, with the picture answered by %s', async (category, status, notice) => {
  const picture = status === 200 ? {} : status;
  const { desk, sent, calls } = setUp(category, { [`POST ${help}/h1/screenshot`]: picture });
  await desk.submit();
  expect(desk.get()).toMatchObject({ page: 'created', notice, screenshot: null, busy: false });
  expect(desk.get().description).toBe('');
  const isSafety = category === 'Safety Concern';
  expect(sent[0]).toMatchObject(isSafety ? { topic: 'SAFETY_CONCERN' } : { job_id: 'j1' });
  // A safety case carries its trip as the last line of its text, where a help request has
  // `job_id`.
  if (isSafety) expect(sent[0]?.body).toMatch(/\nRelated trip reference: j1$/);
  expect(calls).toHaveLength(isSafety ? 1 : 2);
});

test('what was not confirmed stays written, and is sent again as the same case unless it changes', async () => {
  const { desk, sent, ready } = setUp('Feedback', {
    [`POST ${help}`]: (body) => {
      sent.push(body as Sent);
      // The request succeeds but names no case, which must count as unconfirmed just as a failure
      // does.
      return {};
    },
  });
  await desk.submit();
  expect(desk.get()).toMatchObject({ ...ready, page: 'dashboard' });
  expect(desk.get().error).toMatch(/^Could not confirm the request/);
  await desk.submit();
  desk.change({ description: 'Lost and found' });
  await desk.submit();
  // Three submissions: the first two have the same words and share an id, so the service can tell
  // a repeat; the changed description makes the third a new request.
  const ids = sent.map(({ request_id }) => request_id);
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
});

test('a safety concern that may not have arrived says that it waits for its driver', async () => {
  const { desk, answers } = setUp('Safety Concern', { [`POST ${safety}`]: 503 });
  await desk.submit();
  expect(desk.get()).toMatchObject({
    error: expect.stringMatching(/submit it again\.$/),
    confirming: true,
    description: 'Lost',
  });
  // The backend looks its answers up at each request, so the same desk succeeds on its second try.
  answers[`POST ${safety}`] = { case: { id: 's1' } };
  await desk.submit();
  expect(desk.get()).toMatchObject({ page: 'created', error: '' });
});

test('a reply goes to the case for which it was written', async () => {
  const conversation = (id: string) => ({ case: { id, status: 'OPEN' }, messages: [] });
  // Holds the resolver of the slow request once that has been made. Until then it does nothing,
  // which also spares the compiler an unassigned variable.
  let open: (answer: object) => void = () => undefined;
  const { desk, calls } = setUp('Other', {
    [`GET ${help}/slow`]: () =>
      new Promise<object>((resolve) => {
        open = resolve;
      }),
    [`GET ${safety}/s1`]: conversation('s1'),
    [`POST ${safety}/s1/messages`]: {},
  });
  const late = desk.openCase('slow');
  await desk.openCase('s1', 'SAFETY_CASE');
  // The case asked for first is answered last. If it took the place of s1, the reply below would
  // go to the wrong conversation.
  open(conversation('slow'));
  await late;
  desk.change({ replies: { slow: 'For the other', s1: 'For this one' } });
  await desk.sendReply();
  expect(calls).toContain(`POST ${safety}/s1/messages`);
  // Sending empties the reply of its own case and leaves what was written for the other.
  expect(desk.get().replies).toEqual({ slow: 'For the other', s1: '' });
});

test('a case that opens late leaves a driver where they have gone since', async () => {
  const { desk } = setUp('Other', { [`GET ${help}/h1`]: { case: { id: 'h1', status: 'OPEN' } } });
  desk.change({ page: 'cases' });
  const opening = desk.openCase('h1');
  // Goes back while the case is still loading. The answer may end `busy`, but must neither open
  // the case nor turn the page.
  desk.back();
  await opening;
  expect(desk.get()).toMatchObject({ page: 'dashboard', open: null, busy: false });
  await desk.openCase('h1');
  expect(desk.get().page).toBe('details');

  desk.change({ replies: { h1: 'Thank you' } });
  const sending = desk.sendReply();
  // The same for a reply: back leads from the details to the list, and the finished sending must
  // not return there.
  desk.back();
  await sending;
  expect(desk.get().page).toBe('cases');
});

test('a case that is filed late leaves its driver on the page to which they have gone', async () => {
  const { desk } = setUp('Other');
  const filing = desk.submit();
  desk.change({ page: 'cases' });
  await filing;
  // The notice and the cleared `confirming` show that the filing did finish; just the page stays
  // as the driver chose it.
  expect(desk.get()).toMatchObject({
    page: 'cases',
    notice: expect.stringMatching(/^Case/),
    confirming: false,
  });
});

test('a picture that can’t be taken leaves the one before', async () => {
  const { desk } = setUp('Other');
  const before = desk.get().screenshot;
  jest.mocked(pickScreenshot).mockRejectedValueOnce(new Error('too large'));
  await desk.pickImage();
  expect(desk.get()).toMatchObject({ screenshot: before, error: 'too large' });
  // A picker that gives null is no failure: the earlier picture stays, and the error of the first
  // attempt goes.
  jest.mocked(pickScreenshot).mockResolvedValueOnce(null);
  await desk.pickImage();
  expect(desk.get()).toMatchObject({ screenshot: before, error: '' });
});
