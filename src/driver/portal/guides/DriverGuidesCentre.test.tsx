import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { readLocalValue, writeLocalValue } from '../../../core/localStore';
import { DriverGuidesCentre } from './DriverGuidesCentre';

const key = (user: string) => `vuro-driver-guides-history:${user}`;
const open = (userId: string, onHelp = jest.fn()) => <DriverGuidesCentre userId={userId} onHelp={onHelp} />;
const press = (title: string) => fireEvent.press(screen.getByRole('button', { name: title }));

test('what was read last is kept for each driver, once and in order', async () => {
  const ids = ['guide-safety', 'faq-payout', 3, 'gone', 'faq-membership'];
  await writeLocalValue(key('u1'), JSON.stringify(ids));
  await render(open('u1'));
  await act(async () => {});
  await press('Understanding payouts');
  expect(screen.getByText('FAQ · Driver Account')).toBeVisible();
  expect(JSON.parse((await readLocalValue(key('u1'))) ?? '')).toEqual([
    'faq-payout',
    'guide-safety',
    'gone',
    'faq-membership',
  ]);

  await screen.rerender(open('u2'));
  await act(async () => {});
  expect(screen.getByText('How can we help you?')).toBeVisible();
  expect(screen.queryByText('Recently viewed')).toBeNull();
});

test('each way back undoes one step, and a search without a result leads to help', async () => {
  const help = jest.fn();
  await render(open('u3', help));
  await press('Vehicles');
  await press('Add, change or remove a vehicle');
  await press('Back to results');
  expect(screen.getByText('Vehicles')).toBeVisible();
  await press('Back to Guides & FAQ');
  expect(screen.getByText('Your first days as a driver')).toBeVisible();

  await fireEvent.changeText(screen.getByLabelText('Search guides, questions and articles'), 'xylophone');
  await press('Contact support');
  expect(help).toHaveBeenCalled();
});
