/*
 * Runs the family pages against a fake backend, from the first page through presses to what is on
 * the screen. Each test opens the pages with its own answers, which are laid over a plain
 * membership answer. The tests cover a draft that outlives the pages, a change that somebody else
 * made first, and a saved change whose outcome arrives while a tool is open.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { writeLocalValue } from '../../../core/localStore';
import { createKeptDraft } from '../../../core/sending/keptDraft';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { emptyFamilyDraft } from './familyDraft';
import { RiderFamily } from './RiderFamily';
import { joinedFamily, membershipAnswer, ownFamily, sipho } from './sampleFamily';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const back = jest.fn();

/**
 * A test's own answers come last, so they can replace the plain membership answer. The draft is
 * handed back so that a test can open the pages a second time with what was typed before.
 */
async function open(answers: Parameters<typeof fakeBackend>[0], draft = createKeptDraft(emptyFamilyDraft)) {
  const { api, calls } = fakeBackend({ 'GET /v1/me/family': { ...membershipAnswer }, ...answers });
  await render(
    <LayerHost>
      <RiderFamily api={api} draft={draft} onBack={back} onAccount={jest.fn()} onActivity={jest.fn()} />
    </LayerHost>,
  );
  return { calls, draft };
}

/**
 * An answer to a command must repeat what was asked and carry the membership fields, so both are
 * merged here. The ids are those of the pending member in the owned family, which a REVOKE needs
 * when it is APPLIED.
 */
const outcome = (sent: object, status: string) => ({
  ...{ ...membershipAnswer, ...sent, status },
  ...{ family_id: ownFamily.id, member_id: sipho.id },
});

test('an invitation that was taken back shows on the first page, and a typed one is still there', async () => {
  const { draft } = await open({
    'POST /v1/me/family/commands': (sent) => outcome(Object(sent), 'APPLIED'),
  });
  await press('Invite a family member');
  await fireEvent.changeText(screen.getByLabelText('Member name'), 'Naledi');
  await press('Back to Family profile');
  await press('View family member Sipho');
  await press('Revoke invitation');
  await press('Confirm revoke invitation');
  expect(screen.getByText('Invitation revoked.')).toBeOnTheScreen();
  expect(screen.getByRole('heading', { name: 'Family profile' })).toBeOnTheScreen();
  await press('Back to menu');
  // The earlier step back to the family profile stayed within these pages, so only this one has
  // called onBack.
  expect(back).toHaveBeenCalledTimes(1);

  // Mounting again with the same draft shows that the text lives in the draft and not in the
  // component.
  await screen.unmount();
  await open({}, draft);
  await press('Invite a family member');
  expect(screen.getByDisplayValue('Naledi')).toBeOnTheScreen();
});

test('whoever was removed on another phone meanwhile isn’t said to be removed yet', async () => {
  let family: object = ownFamily;
  await open({
    'GET /v1/me/family': () => ({ ...membershipAnswer, families: [family] }),
    'POST /v1/me/family/commands': (sent) => {
      // The family changes just before the command is answered. The slots go down to 1 together
      // with the members, as an owner's family is only accepted if both counts agree.
      family = { ...ownFamily, members: ownFamily.members.slice(0, 1), occupied_slots: 1 };
      return outcome(Object(sent), 'NO_CHANGE');
    },
  });
  await press('View family member Sipho');
  await press('Revoke invitation');
  // getByText throws if nothing matches, so this line is a check even without an expect.
  screen.getByText(/^This pending invitation will be revoked/);
  await press('Confirm revoke invitation');
  screen.getByText(/^This action is no longer available/);
  expect(screen.queryByText(/will be revoked/)).toBeNull();
  expect(screen.queryByText(ownFamily.label)).toBeNull();
});

test('the outcome of a change throws nobody out of a tool', async () => {
  const requestId = joinedFamily.id;
  const payload = { family_id: ownFamily.id, member_id: sipho.id, confirmed: true };
  // The unanswered change has to be stored before the pages open, since they find it there and
  // look up its outcome.
  await writeLocalValue(
    'vuro.rider.family.u1.pending.v1',
    JSON.stringify({ owner: 'u1', requestId, action: 'REVOKE', payload }),
  );
  // The test holds the lookup open: answer does nothing until lookUp runs and puts the promise's
  // resolve in its place.
  let answer: (found: object) => void = () => undefined;
  const lookUp = () => new Promise<object>((resolve) => (answer = resolve));
  await open({ [`GET /v1/me/family/requests/${requestId}`]: lookUp });
  // While the outcome is unknown no new change can be started, but the tools still open.
  expect(screen.getByRole('button', { name: 'Invite a family member' })).toBeDisabled();
  await press('Monitor Spending');
  const envelope = { ...membershipAnswer, request_id: requestId };
  await act(async () =>
    answer({
      ...envelope,
      found: true,
      result: outcome({ request_id: requestId, action: 'REVOKE' }, 'APPLIED'),
    }),
  );
  expect(screen.getByRole('heading', { name: 'Monitor Spending' })).toBeOnTheScreen();
  await press('Back to Family profile');
  expect(screen.getByRole('button', { name: 'Invite a family member' })).toBeEnabled();
});
