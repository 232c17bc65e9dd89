import { act, renderHook, waitFor } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { localStore, readLocalValue, writeLocalValue } from '../../core/localStore';
import { membershipChanges } from './members/membershipChanges';
import { invitation, membershipAnswer } from './members/sampleFamily';
import { useFamilyChange } from './useFamilyChange';

const { texts } = membershipChanges;
const change = {
  owner: 'u1',
  requestId: invitation.id,
  action: 'CREATE' as const,
  payload: { label: 'Home' },
};
const key = 'vuro.rider.family.u1.pending.v1';
const result = (status = 'APPLIED') => ({
  ...{ ...membershipAnswer, request_id: change.requestId, action: 'CREATE', status },
  ...{ family_id: status === 'NOT_AVAILABLE' ? null : invitation.family_id, member_id: null },
});
const send = 'POST /v1/me/family/commands';
const look = `GET /v1/me/family/requests/${change.requestId}`;
const found = (record: object | null) => ({
  ...{ ...membershipAnswer, request_id: change.requestId },
  ...{ found: record !== null, result: record },
});

async function open(answers: Parameters<typeof fakeBackend>[0], read = true, store = localStore) {
  const { api } = fakeBackend(answers);
  const about = { api, owner: 'u1', kind: membershipChanges, state: 'ready' as const };
  const page = { ...about, onSettled: async () => read, store };
  const { result } = await renderHook(() => useFamilyChange(page));
  await act(() => result.current.restore());
  return result;
}
afterEach(() => writeLocalValue(key, null));

test.each([
  ['it is done', result(), true, { notice: 'Family profile created.' }],
  ['it is done, unseen', result(), false, { notice: texts.unread }],
  ['it can’t be', result('NOT_AVAILABLE'), true, { error: expect.stringMatching(/no longer available/) }],
])('%s: the page says so, and nothing stays saved', async (_, answer, read, said) => {
  const page = await open({ [send]: answer }, read);
  await act(() => page.current.request(change));
  expect(page.current).toMatchObject({ free: true, notice: '', error: '', ...said });
  expect(await readLocalValue(key)).toBeNull();
});

test('a change whose answer was lost is kept, sent again only once it is missing, and found later', async () => {
  const answers: Parameters<typeof fakeBackend>[0] = { [send]: 429, [look]: found(null) };
  const page = await open(answers);
  await act(() => page.current.request(change));
  expect(page.current).toMatchObject({ free: false, error: texts.limited, confirmed: false });
  answers[send] = 502;
  await act(() => page.current.check());
  expect(page.current).toMatchObject({ notFound: true, error: texts.missing });
  await act(() => page.current.retry());
  expect(page.current.error).toBe(texts.unconfirmed);

  // The next time that the page opens.
  const later = await open({ [look]: found(result()) });
  await waitFor(() => expect(later.current).toMatchObject({ free: true, notice: texts.confirmed }));
  expect(await readLocalValue(key)).toBeNull();
});

test('a change that the service won’t take is given up once there is no trace of it, and the page says why', async () => {
  const answers: Parameters<typeof fakeBackend>[0] = { [send]: 403, [look]: 503 };
  const page = await open(answers);
  await act(() => page.current.request(change));
  expect(page.current).toMatchObject({ free: false, error: texts.unchecked });
  answers[look] = found(null);
  await act(() => page.current.check());
  await act(() => page.current.retry());
  expect(page.current).toMatchObject({
    free: true,
    error: expect.stringMatching(/Unable to finish: refused/),
  });
  expect(await readLocalValue(key)).toBeNull();
});

test.each([true, false])(
  'a change that only an older app could read is put away once the service has told of it: %s',
  async (told) => {
    await writeLocalValue(key, JSON.stringify({ ...change, action: 'RENAME' }));
    const page = await open({ [look]: told ? found(null) : 503 });
    expect(page.current).toMatchObject({ free: told, blocked: !told });
    expect((await readLocalValue(key)) === null).toBe(told);
  },
);

test('a refusal is told also when the phone first says that it couldn’t put the request away', async () => {
  const write: typeof writeLocalValue = async (key, value) => {
    await writeLocalValue(key, value);
    if (value === null) throw new Error('The store did not answer.');
  };
  const answers = { [send]: result('NOT_AVAILABLE'), [look]: 503 };
  const page = await open(answers, true, { ...localStore, write });
  await act(() => page.current.request(change));
  expect(page.current).toMatchObject({ confirmed: true, error: texts.uncleared });
  await act(() => page.current.restore());
  expect(page.current).toMatchObject({ free: true, error: expect.stringMatching(/no longer available/) });
});
