import { fireEvent, render, screen } from '@testing-library/react-native';
import { SchedulePage } from './RiderSchedulePicker';
import { now, offer } from './samplePlan';

const [onChange, onConfirm] = [jest.fn(), jest.fn()];
beforeEach(() => jest.clearAllMocks());
const page = (serverNow: () => number, chosen = { date: '', time: '' }) => (
  <SchedulePage
    policy={offer.policy}
    {...chosen}
    serverNow={serverNow}
    onChange={onChange}
    onConfirm={onConfirm}
    onClose={jest.fn()}
    onRefresh={jest.fn()}
  />
);
const goOn = () => fireEvent.press(screen.getByRole('button', { name: 'Continue' }));

test('whoever goes on with the suggested time has chosen it', async () => {
  await render(page(() => now));
  await goOn();
  expect(onChange).toHaveBeenCalledWith('2027-03-01', '10:35');
  expect(onConfirm).toHaveBeenCalled();
});

test('a time that has passed since the page was last drawn isn’t taken', async () => {
  let at = now;
  await render(page(() => at, { date: '2027-03-01', time: '10:30' }));
  at += 1000;
  await goOn();
  expect(screen.getByText('Choose a pickup at least 30 minutes ahead.')).toBeVisible();
  expect(onConfirm).not.toHaveBeenCalled();
});
