import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderReferrals } from './RiderReferrals';

const id = '6f1d0b52-3c1e-4c53-9a52-0d3b0c1f7a10';
const reward = {
  id,
  label: 'A friend rode',
  amount_cents: 5000,
  currency: 'ZAR',
  recorded_at: '2027-01-01T00:00:00Z',
};
const referrals = (history: boolean) => ({
  ok: true,
  contract: 'VURO_REFERRALS_1',
  user_id: 'u1',
  server_time: '2027-01-02T00:00:00Z',
  feature_enabled: true,
  setup_available: true,
  issuance_available: false,
  sharing_available: false,
  history_available: history,
  reward_qualification_integrated: false,
  reward_crediting_integrated: false,
  program: null,
  participation: null,
  link: null,
  pending_rewards: history ? [reward] : [],
  earned_rewards: [],
});

test('the page of a reward that is gone stays closed', async () => {
  const { api, answers } = fakeBackend({ 'GET /v1/me/referrals': referrals(true) });
  await render(
    <LayerHost>
      <RiderReferrals api={api} onBack={jest.fn()} />
    </LayerHost>,
  );
  const comeBack = async () => {
    const told = jest.mocked(AppState.addEventListener).mock.calls.map(([, tell]) => tell);
    for (const state of ['background', 'active'] as const)
      await act(async () => told.forEach((tell) => void tell(state)));
  };
  await fireEvent.press(screen.getByRole('button', { name: 'View pending reward A friend rode' }));
  expect(screen.getByText(`Reference: ${id}`)).toBeVisible();
  answers['GET /v1/me/referrals'] = referrals(false);
  await comeBack();
  answers['GET /v1/me/referrals'] = referrals(true);
  await comeBack();
  expect(screen.queryByText(`Reference: ${id}`)).toBeNull();
});
