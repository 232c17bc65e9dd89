import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as SecureStore from 'expo-secure-store';
import { AppState, type AppStateStatus } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { createKeptDraft } from '../../../core/sending/keptDraft';
import { LayerHost } from '../../../ui/layers/LayerHost';
import type { PaymentDrafts } from './paymentDrafts';
import { RiderFamilyPayments } from './RiderFamilyPayments';
import { choiceAnswer, familyId, fareAnswer, lebo, owner, rulesAnswer, wallet } from './sampleConsents';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const path = `GET /v1/me/family/${familyId}`;

const listeners = new Set<(state: AppStateStatus) => void>();
const move = (state: AppStateStatus) =>
  act(async () => {
    AppState.currentState = state;
    for (const tell of [...listeners]) tell(state);
  });
beforeEach(async () => {
  for (const kind of ['payment-choice', 'spending-rules', 'fare-permission'])
    await SecureStore.deleteItemAsync(`vuro.rider.family.${kind}.${owner}.pending.v1`);
  AppState.currentState = 'active';
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  });
});

async function open(answers: Parameters<typeof fakeBackend>[0], walletId: string | null = null) {
  const backend = fakeBackend({ [`${path}/payment-choice`]: choiceAnswer, ...answers }, owner);
  const draft = createKeptDraft<PaymentDrafts>({ payments: { [familyId]: { walletId, revision: 2 } } });
  let visit = 0;
  const page = (id: string) => (
    <LayerHost>
      <RiderFamilyPayments
        key={++visit}
        api={backend.api}
        familyId={id}
        entry="manage"
        membershipBlocked={false}
        onRecheck={jest.fn()}
        draft={draft}
        onBack={jest.fn()}
      />
    </LayerHost>
  );
  const { rerender } = await render(page(familyId));
  return { ...backend, openAgain: (id = familyId) => rerender(page(id)) };
}

/** What the service says of a change, whichever it was sent. */
const outcome = (sent: unknown, answer: object, status: string, revision: number) => ({
  ...{ ...answer, ...Object(sent), requested_wallet_id: Object(sent).wallet_id },
  ...{ status, revision },
});

test('whoever leaves the app while a stop is on its way reads that it was refused', async () => {
  let answer = () => {};
  await open({
    [`${path}/fare-permission`]: fareAnswer,
    'POST /v1/me/family/fare-permissions/commands': (sent) =>
      new Promise((resolve) => {
        answer = () => resolve(outcome(sent, fareAnswer, 'REVISION_CHANGED', 7));
      }),
  });
  await press('Final fare permission');
  await press('Stop new fare permission');
  await press('Confirm stop');
  await move('background');
  expect(screen.queryByText('Mokoena family')).toBeNull();
  await move('active');
  await act(async () => answer());
  expect(screen.getByText(/^Your fare permission changed/)).toBeOnTheScreen();
  await move('background');
  await move('active');
  expect(screen.getByText(/^Your fare permission changed/)).toBeOnTheScreen();
  expect(screen.getByRole('heading', { name: 'Family fare permission' })).toBeOnTheScreen();
});

test('the owner’s own choice is no news to them, and one made elsewhere is', async () => {
  const changed = /^Your family payment choice changed/;
  const unsaved = {
    ...{ ...choiceAnswer, choice_saved: false },
    ...{ selected_wallet_id: null, selected_wallet_available: false },
  };
  const { answers } = await open(
    {
      [`${path}/payment-choice`]: unsaved,
      'POST /v1/me/family/payment-choices': (sent) => outcome(sent, choiceAnswer, 'SAVED', 3),
    },
    wallet,
  );
  await press('Review wallet choice');
  answers[`${path}/payment-choice`] = 503;
  await press('Save wallet choice');
  expect(screen.getByText(/^Your change is confirmed. Refresh/)).toBeOnTheScreen();
  answers[`${path}/payment-choice`] = { ...choiceAnswer, revision: 3 };
  await press('Refresh Family payment choices');
  expect(screen.queryByText(changed)).toBeNull();
  expect(screen.getByText('Saved choice · billing unavailable')).toBeOnTheScreen();
  expect(screen.queryByText(/Refresh for current/)).toBeNull();

  answers[`${path}/payment-choice`] = { ...choiceAnswer, revision: 4 };
  await press('Refresh Family payment choices');
  expect(screen.getByText(changed)).toBeOnTheScreen();
});

test('what was agreed to on other grounds has to be agreed to again', async () => {
  const renewed = { ...fareAnswer, approval_status: 'REVIEW_REQUIRED' };
  const { answers, calls } = await open({ [`${path}/fare-permission`]: renewed });
  await press('Final fare permission');
  await press('Review fare permission');
  await fireEvent.press(screen.getByRole('checkbox'));
  expect(screen.getByRole('button', { name: 'Approve fare permission' })).toBeEnabled();
  await move('background');
  const { owner_details: details } = renewed;
  answers[`${path}/fare-permission`] = { ...renewed, owner_details: { ...details, revision: 6 } };
  await move('active');
  expect(screen.getByText(/^Your Family, rules or permission changed/)).toBeOnTheScreen();
  await press('Review fare permission');
  expect(screen.getByRole('button', { name: 'Approve fare permission' })).toBeDisabled();
  expect(calls.filter((call) => call.startsWith('POST'))).toEqual([]);
});

test('an own choice is no news at the next visit either, if the phone didn’t say that it put it away', async () => {
  const { answers, openAgain } = await open({
    'POST /v1/me/family/payment-choices': (sent) => outcome(sent, choiceAnswer, 'REMOVED', 3),
  });
  await press('Manage saved family choice');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Remove selected choice');
  const remove = SecureStore.deleteItemAsync;
  jest.spyOn(SecureStore, 'deleteItemAsync').mockImplementationOnce(async (key) => {
    await remove(key);
    throw new Error('Locked');
  });
  await press('Confirm Family wallet choice removal');
  expect(screen.getByText(/could not be cleared/)).toBeOnTheScreen();
  answers[`${path}/payment-choice`] = { ...choiceAnswer, revision: 3 };
  await openAgain();
  expect(screen.getByText('Mokoena family')).toBeOnTheScreen();
  expect(screen.queryByText(/^Your family payment choice changed/)).toBeNull();
});

test('an own choice whose answer was lost is no news while the phone still looks it up', async () => {
  const { answers, openAgain } = await open({ 'POST /v1/me/family/payment-choices': 500 });
  await press('Manage saved family choice');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Remove selected choice');
  await press('Confirm Family wallet choice removal');
  answers[`${path}/payment-choice`] = { ...choiceAnswer, revision: 3 };
  const read = SecureStore.getItemAsync;
  let unlock = () => {};
  const locked = new Promise<void>((resolve) => (unlock = resolve));
  const reading = jest.spyOn(SecureStore, 'getItemAsync').mockImplementation(async (key) => {
    await locked;
    return read(key);
  });
  await openAgain();
  expect(screen.queryByText(/^Your family payment choice changed/)).toBeNull();
  await act(async () => unlock());
  reading.mockRestore();
  expect(screen.getByText('Mokoena family')).toBeOnTheScreen();
  expect(screen.queryByText(/^Your family payment choice changed/)).toBeNull();
});

test('whom the owner picked stays picked when their rules are refused and nothing else changed', async () => {
  await open({
    [`${path}/spending-rules`]: rulesAnswer,
    'POST /v1/me/family/spending-rules/commands': (sent) => outcome(sent, rulesAnswer, 'NOT_AVAILABLE', 4),
  });
  const sipho = () => screen.getByRole('checkbox', { name: 'Include Sipho in Family spending rules' });
  await press('Family spending rules');
  await press('Edit spending rules');
  await fireEvent.press(sipho());
  await press('Review spending rules');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Save reviewed rules');
  expect(screen.getByText(/^Saving these rules is unavailable/)).toBeOnTheScreen();
  await press('Edit spending rules');
  expect(sipho()).toBeChecked();
});

test('after a bad line nobody is told to finish a change that there isn’t', async () => {
  const good = { [`${path}/payment-choice`]: choiceAnswer, [`${path}/spending-rules`]: rulesAnswer };
  const { answers } = await open(good);
  await press('Family spending rules');
  await move('background');
  for (const call of Object.keys(good)) answers[call] = 500;
  await move('active');
  Object.assign(answers, good);
  await press('Retry spending rules');
  expect(screen.getByText('Rules saved for later review')).toBeOnTheScreen();
  expect(screen.queryByText(/^Finish the pending Family/)).toBeNull();
  expect(screen.getByRole('button', { name: 'Edit spending rules' })).toBeEnabled();
});

test('while the wallet is in doubt nothing new is agreed to, and what was given can be taken back', async () => {
  const sent: unknown[] = [];
  const keep = (body: unknown) => {
    sent.push(Object(body).intent.expected_revision, Object(body).action);
    return {};
  };
  await open({
    'POST /v1/me/family/payment-choices': 500,
    [`${path}/fare-permission`]: { ...fareAnswer, approval_status: 'REVIEW_REQUIRED' },
    [`${path}/spending-rules`]: rulesAnswer,
    'POST /v1/me/family/fare-permissions/commands': keep,
    'POST /v1/me/family/spending-rules/commands': keep,
  });
  await press('Manage saved family choice');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Remove selected choice');
  await press('Confirm Family wallet choice removal');
  await press('Keep wallet choice');

  await press('Final fare permission');
  expect(screen.getByRole('button', { name: 'Review fare permission' })).toBeDisabled();
  await press('Stop new fare permission');
  await press('Confirm stop');
  await press('Keep permission');
  await press('Back to Family payments');
  await press('Family spending rules');
  expect(screen.getByRole('button', { name: 'Edit spending rules' })).toBeDisabled();
  await press('Clear saved rules');
  await press('Confirm clear rules');
  expect(sent).toEqual([5, 'REVOKE', 4, 'CLEAR']);
});

test('an approval that wasn’t sent before its owner left the app isn’t sent without them', async () => {
  const { calls } = await open({
    [`${path}/fare-permission`]: { ...fareAnswer, approval_status: 'REVIEW_REQUIRED' },
  });
  await press('Final fare permission');
  await press('Review fare permission');
  await fireEvent.press(screen.getByRole('checkbox'));
  const save = SecureStore.setItemAsync;
  let goOn = () => {};
  const slow = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  jest.spyOn(SecureStore, 'setItemAsync').mockImplementationOnce(async (...record) => {
    await slow;
    return save(...record);
  });
  await press('Approve fare permission');
  await move('background');
  await move('active');
  await act(async () => goOn());
  expect(screen.getByText('Permission request not confirmed')).toBeOnTheScreen();
  expect(calls.filter((call) => call.startsWith('POST'))).toEqual([]);
});

const unsaved = {
  ...{ ...choiceAnswer, choice_saved: false },
  ...{ selected_wallet_id: null, selected_wallet_available: false },
};
const [choose, permit] = [
  'POST /v1/me/family/payment-choices',
  'POST /v1/me/family/fare-permissions/commands',
];

/** Loses the answer to a change. Looked up later, the change has this outcome, or left no trace. */
const lose =
  (answers: object, path: string, contract: string, result: (sent: unknown) => object | null) =>
  (sent: unknown): object => {
    const { request_id } = Object(sent);
    const found = result(sent);
    const about = { ok: true, contract, user_id: owner, request_id };
    Object.assign(answers, {
      [`GET ${path}/${request_id}`]: { ...about, found: found !== null, result: found },
    });
    throw new Error('Lost');
  };

test('an own choice is no news if it was settled on the page of another family', async () => {
  const { answers, openAgain } = await open({});
  const removed = (sent: unknown) => outcome(sent, choiceAnswer, 'REMOVED', 3);
  answers[choose] = lose(answers, '/v1/me/family/payment-choice-requests', choiceAnswer.contract, removed);
  await press('Manage saved family choice');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Remove selected choice');
  await press('Confirm Family wallet choice removal');
  const another = {
    ...{ ...choiceAnswer, family_id: lebo.id, role: 'MEMBER', settings_available: false },
    ...{ wallet_collection: null, selected_wallet_id: null, selected_wallet_available: null },
  };
  answers[`GET /v1/me/family/${lebo.id}/payment-choice`] = another;
  await openAgain(lebo.id);
  expect(screen.getByText(/^Your saved request is confirmed/)).toBeOnTheScreen();
  answers[`${path}/payment-choice`] = { ...unsaved, revision: 3 };
  await openAgain();
  expect(screen.getByText('No family wallet choice saved')).toBeOnTheScreen();
  expect(screen.queryByText(/^Your family payment choice changed/)).toBeNull();
});

test('what is covered by now isn’t agreed to because something else was, also after a refusal', async () => {
  const renewed = { ...fareAnswer, approval_status: 'REVIEW_REQUIRED' };
  const { answers } = await open({ [`${path}/fare-permission`]: renewed });
  answers[permit] = lose(answers, '/v1/me/family/fare-permissions/requests', fareAnswer.contract, () => null);
  await press('Final fare permission');
  await press('Review fare permission');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Approve fare permission');
  const { review } = renewed.owner_details;
  const members = [{ ...lebo, label: 'Thabo' }];
  const now = { ...renewed.owner_details, review: { ...review, family_revision: 4, members } };
  answers[`${path}/fare-permission`] = { ...renewed, owner_details: now };
  await press('Check status');
  answers[permit] = 409;
  await press('Retry saved request');
  expect(screen.queryByRole('checkbox', { checked: true })).toBeNull();
});

test('the wallet isn’t called gone because the owner’s own choice of it went through', async () => {
  const { answers } = await open({ [`${path}/payment-choice`]: unsaved, [choose]: 500 }, wallet);
  await press('Review wallet choice');
  await press('Save wallet choice');
  answers[`${path}/payment-choice`] = { ...choiceAnswer, revision: 3 };
  await press('Refresh Family payment choices');
  expect(screen.queryByText(/^This wallet is no longer available/)).toBeNull();
});

test('what couldn’t be read anew isn’t called current', async () => {
  const { answers } = await open({ [`${path}/payment-choice`]: unsaved }, wallet);
  const saved = (sent: unknown) => outcome(sent, choiceAnswer, 'SAVED', 3);
  answers[choose] = lose(answers, '/v1/me/family/payment-choice-requests', choiceAnswer.contract, saved);
  await press('Review wallet choice');
  await press('Save wallet choice');
  answers[`${path}/payment-choice`] = 503;
  await press('Check payment-choice request status');
  expect(screen.getByText('No family wallet choice saved')).toBeOnTheScreen();
  expect(screen.queryByText(/Current payment-choice information is shown/)).toBeNull();
});

test('one failed read is no change that the owner has to finish', async () => {
  const { answers } = await open({
    [`${path}/fare-permission`]: { ...fareAnswer, approval_status: 'REVIEW_REQUIRED' },
  });
  await press('Final fare permission');
  await move('background');
  answers[`${path}/payment-choice`] = 500;
  await move('active');
  expect(screen.getByText('Fresh review required')).toBeOnTheScreen();
  expect(screen.getByText(/^Family information couldn’t be refreshed/)).toBeOnTheScreen();
  expect(screen.queryByText(/^Finish the pending Family change/)).toBeNull();
});
