import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { createKeptDraft } from '../../../core/sending/keptDraft';
import { LayerHost } from '../../../ui/layers/LayerHost';
import type { PaymentDrafts } from './paymentDrafts';
import { RiderFamilyPayments } from './RiderFamilyPayments';
import { choiceAnswer, familyId, lebo, owner, rulesAnswer, sipho } from './sampleConsents';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const pick = (role: 'checkbox' | 'radio', name: RegExp) => fireEvent.press(screen.getByRole(role, { name }));
const path = `GET /v1/me/family/${familyId}`;

test('what the owner picks is what they review, agree to and save', async () => {
  const listeners: ((state: AppStateStatus) => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener);
    return { remove: () => undefined } as never;
  });
  const move = (state: AppStateStatus) =>
    act(async () => {
      AppState.currentState = state;
      for (const tell of listeners) tell(state);
    });
  AppState.currentState = 'active';
  const sent: unknown[] = [];
  const { api } = fakeBackend(
    {
      [`${path}/payment-choice`]: choiceAnswer,
      [`${path}/spending-rules`]: rulesAnswer,
      'POST /v1/me/family/spending-rules/commands': (body) => {
        sent.push(Object(body).intent);
        return {};
      },
    },
    owner,
  );
  const draft = createKeptDraft<PaymentDrafts>({ payments: { [familyId]: { walletId: null, revision: 2 } } });
  const nothing = jest.fn();
  await render(
    <LayerHost>
      <RiderFamilyPayments
        {...{ api, familyId, draft, entry: 'manage', membershipBlocked: false }}
        {...{ onRecheck: nothing, onBack: nothing }}
      />
    </LayerHost>,
  );
  await press('Family spending rules');
  await press('Edit spending rules');
  await pick('checkbox', /^Include You/);
  await pick('checkbox', /^Include Sipho/);
  await pick('radio', /^Traveller covers/);
  await press('Review spending rules');
  expect(screen.getByText('Traveller covers increases')).toBeOnTheScreen();
  expect(screen.queryByText('• You (owner)')).toBeNull();
  await pick('checkbox', /^Acknowledge/);
  // Whoever comes back to the page agrees anew.
  await move('background');
  await move('active');
  expect(screen.getByRole('button', { name: 'Save reviewed rules' })).toBeDisabled();
  await pick('checkbox', /^Acknowledge/);
  await press('Save reviewed rules');
  const member_ids = [lebo.id, sipho.id];
  expect(sent).toMatchObject([{ include_owner: false, member_ids, shortfall_policy: 'TRAVELLER_OVERAGE' }]);
});
