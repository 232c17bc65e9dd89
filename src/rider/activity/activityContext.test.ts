import { fakeBackend } from '../../core/fakeBackend';
import { categoryReader, cleanActivityContext, readActivityContexts } from './activityContext';

const id = (n: number) => `00000000-0000-4000-8000-${String(n).padStart(12, '0')}`;
const context = (job_id: string, source = 'UNLABELLED', order_category: string | null = null) => ({
  job_id,
  source,
  order_category,
});
const answerTo = (ids: readonly string[], more: object = {}) => ({
  ok: true,
  contract: 'VURO_ACTIVITY_CONTEXT_2',
  owner_user_id: 'u1',
  billing_integrated: false,
  live_location_shared: false,
  server_time: '2027-01-01T08:00:00Z',
  requested_job_ids: ids,
  contexts: ids.map((each) => context(each)),
  ...more,
});
const batch = [id(1), id(2)];

test.each<[string, object, boolean]>([
  ['every trip', {}, true],
  ['a Family’s', { contexts: [context(id(1)), context(id(2), 'FAMILY_BOOKING', 'FAMILY')] }, true],
  ['too few', { contexts: [context(id(1))] }, false],
  ['one twice', { contexts: [context(id(1)), context(id(1))] }, false],
  ['another trip', { contexts: [context(id(1)), context(id(3))] }, false],
  ['another order of ids', { requested_job_ids: [id(2), id(1)] }, false],
  [
    'a source that can’t say so',
    { contexts: [context(id(1)), context(id(2), 'UNLABELLED', 'FAMILY')] },
    false,
  ],
  ['another rider', { owner_user_id: 'u2' }, false],
  ['billing', { billing_integrated: true }, false],
])('an answer with %s', (_, more, sound) => {
  const read = () => cleanActivityContext(answerTo(batch, more), 'u1', batch);
  if (sound) expect(read()).toHaveLength(2);
  else expect(read).toThrow('ACTIVITY_CONTEXT_RESPONSE_INVALID');
});

/** A service that answers whatever is asked, and keeps what that was. */
function setUp() {
  const asked: string[][] = [];
  const { api } = fakeBackend({});
  const request = async (path: string) => {
    const ids = decodeURIComponent(path.split('ids=')[1] ?? '').split(',');
    asked.push(ids);
    return answerTo(ids);
  };
  return { asked, api: { request, session: api.session, epoch: api.epoch } };
}

test('many trips are asked for in turns, each once', async () => {
  const { api, asked } = setUp();
  const ids = Array.from({ length: 120 }, (_, n) => id(120 - n));
  expect(await readActivityContexts(api, 'u1', [...ids, id(1), 'odd'])).toHaveLength(120);
  expect(asked.map(({ length }) => length)).toEqual([50, 50, 20]);
  expect(asked[0]?.[0]).toBe(id(1));
  await expect(readActivityContexts(api, 'u2', ids)).rejects.toThrow('SESSION_CHANGED');
});

test('trips that join the list cost no question about the others', async () => {
  const { api, asked } = setUp();
  const read = categoryReader(api, 'u1');
  await read([id(1)]);
  expect(Object.keys(await read([id(1), id(2)]))).toEqual([id(1), id(2)]);
  expect(asked).toEqual([[id(1)], [id(2)]]);
});
