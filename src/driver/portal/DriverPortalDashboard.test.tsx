import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { DriverPortalDashboard } from './DriverPortalDashboard';
import { sampleAccount } from './sampleAccount';

AppState.currentState = 'active';

test('half of the answers claims nothing, and both are asked for again', async () => {
  const { api, answers } = fakeBackend({
    'GET /v1/driver/portal/account': { ...sampleAccount, documents: [{ document_status: 'REJECTED' }] },
    'GET /v1/driver/onboarding': 500,
  });
  const opened = jest.fn();
  await render(<DriverPortalDashboard api={api} onNavigate={opened} />);
  expect(screen.getByText('Status unavailable')).toBeVisible();
  expect(screen.queryByText('Action Required')).toBeNull();

  const items = [true, true, false].map((complete) => ({ required: true, complete }));
  answers['GET /v1/driver/onboarding'] = { items, onboarding: { progress_percent: 80 } };
  await fireEvent.press(screen.getByText('Retry loading'));
  expect(screen.getByText('1 document need attention')).toBeVisible();
  expect(screen.getByText('2 of 3 requirements complete')).toBeVisible();
  expect(screen.queryByText('Retry loading')).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'My Documents. View Documents' }));
  expect(opened).toHaveBeenCalledWith('portal-documents');
});
