import { type Pages, readCasePage, withEarlier, withLatest } from './casePages';
import type { CaseDetail, SupportMessage } from './supportModel';

const page = (from: number, to: number, next_before: string | null) =>
  ({
    next_before,
    messages: Array.from({ length: to - from + 1 }, (_, n) => ({
      id: `m${from + n}`,
      sequence: `${from + n}`,
    })),
  }) as unknown as CaseDetail;
const places = ({ messages, before }: Pages) =>
  `${messages.map(({ sequence }: SupportMessage) => sequence).join()} before ${before}`;

test('what was read stays, in order, while the latest page moves on', () => {
  const first = withLatest(null, page(4, 6, '4'));
  const grown = withLatest(first, page(5, 7, '5'));
  expect(places(grown)).toBe('4,5,6,7 before 4');
  const whole = withEarlier(grown, page(1, 3, null));
  expect(places(withLatest(whole, page(6, 8, '6')))).toBe('1,2,3,4,5,6,7,8 before null');
  expect(places(withLatest(whole, page(20, 22, '20')))).toBe('20,21,22 before 20');
});

const about = {
  id: 'c',
  reference: 'A',
  owner_user_id: 'u1',
  status: 'OPEN',
  updated_at: '2027-01-01T08:00Z',
};
const list = { ok: true, owner_user_id: 'u1', cases: [about], next_offset: null };

test.each<[string, object, number, boolean]>([
  ['the last one', {}, 25, true],
  ['one that leads on', { next_offset: 50 }, 25, true],
  ['one that leads nowhere', { next_offset: 25 }, 25, false],
  ['a first one that leads back to itself', { next_offset: 0 }, 0, false],
  ['a closed case among the open', { cases: [about, { ...about, status: 'CLOSED' }] }, 0, false],
  ['somebody else’s case', { cases: [{ ...about, owner_user_id: 'u2' }] }, 0, false],
])('a page of cases: %s', (_, more, offset, sound) => {
  const read = () => readCasePage({ ...list, ...more }, 'u1', 'OPEN', offset);
  if (sound) expect(read()).toMatchObject(more);
  else expect(read).toThrow('This page could not be confirmed.');
});
