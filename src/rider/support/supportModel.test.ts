import { ApiError } from '../../core/apiError';
import {
  boundCaseDetail,
  mergeSupportMessages,
  ownedSupportCase,
  type SupportMessage,
  supportCapabilities,
  topicLabel,
} from './supportModel';

const about = {
  id: 'c1',
  reference: 'A1',
  owner_user_id: 'u1',
  status: 'OPEN',
  updated_at: '2027-01-01T08:00Z',
};
const said = (id: string, sequence: string, more = {}) =>
  ({
    id,
    sequence,
    case_id: 'c1',
    author_role: 'RIDER',
    kind: 'MESSAGE',
    body: id,
    ...more,
  }) as SupportMessage;

test('support takes cases only where the service says so in so many words', async () => {
  const asked = (answer: () => object) => supportCapabilities({ request: async () => answer() as never });
  const answer = { ok: true, contract: 'VURO_SUPPORT_1', cases_available: false };
  expect(await asked(() => answer)).toMatchObject({ cases_available: false });
  await expect(asked(() => ({ ...answer, cases_available: 'true' }))).rejects.toThrow(
    'could not be confirmed',
  );
  const refuse = (status: number) => () => {
    throw new ApiError('NO', status);
  };
  expect(await asked(refuse(404))).toMatchObject({ cases_available: false });
  await expect(asked(refuse(503))).rejects.toThrow(ApiError);
});

test('subtopics are no topics', () => {
  expect(['COMPLAINT', 'PAYMENT', 'BOOKING'].map(topicLabel)).toEqual(['Complaints', 'Payment', 'Support']);
});

test.each([
  ['another rider’s', { owner_user_id: 'u2' }, false],
  ['one without a reference', { reference: '' }, false],
  ['one without a time', { updated_at: 'soon' }, false],
  ['one of an unknown status', { status: 'LOST' }, false],
  ['the rider’s own', {}, true],
])('%s: its own case is %s', (_, odd, owned) => {
  expect(ownedSupportCase({ ...about, ...odd }, 'u1') !== null).toBe(owned);
});

test.each([
  ['its own messages', said('a', '1'), true],
  ['a message of another case', said('a', '1', { case_id: 'c2' }), false],
  ['a message without a usable place', said('a', '1'.repeat(21)), false],
  ['a message of an unknown kind', said('a', '1', { kind: 'NOTE' }), false],
])('a conversation with %s', (_, message, bound) => {
  const answer = { ok: true, case: about, messages: [message], next_before: null };
  expect(boundCaseDetail(answer, 'u1', 'c1') !== null).toBe(bound);
  expect(boundCaseDetail(answer, 'u1', 'c2')).toBeNull();
  expect(boundCaseDetail(answer, 'u2', 'c1')).toBeNull();
});

test('pages make one conversation, in order and with each message as it came last', () => {
  const pages = [
    said('b', '10'),
    said('a', '9'),
    said('c', '9007199254740993'),
    said('b', '10', { body: 'new' }),
  ];
  const merged = mergeSupportMessages([...pages, said('d', '9007199254740992')]);
  expect(merged.map(({ id }) => id)).toEqual(['a', 'b', 'd', 'c']);
  expect(merged[1]?.body).toBe('new');
});
