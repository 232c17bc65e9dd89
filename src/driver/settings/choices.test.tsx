import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { DriverPhase8Communication } from './DriverCommunication';
import { DriverPhase8Marketing } from './DriverMarketing';
import { DriverPhase7Settings } from './DriverSettings';
import { DriverPhase8Tracking } from './DriverTracking';
import { communicationCategories, marketingCategories } from './preferenceRecords';

AppState.currentState = 'active';

const record = (email_subscribed: boolean, more: object = {}) => ({
  ok: true,
  contract: 'VURO_DRIVER_PHASE8_V1',
  email_subscribed,
  categories: { ...Object.fromEntries(marketingCategories.map(({ key }) => [key, true])), ...more },
});
const toggle = (name: string) => screen.getByRole('switch', { name });

test('a choice shows once it is confirmed; after a failed save nobody chooses before the record was read again', async () => {
  const path = '/v1/driver/phase8/marketing';
  const sent: unknown[] = [];
  let answer = () => {};
  const { api, answers } = fakeBackend({ [`GET ${path}`]: record(true) });
  answers[`PUT ${path}`] = (body) => {
    sent.push(body);
    return record(true, { feedback: false });
  };
  await render(<DriverPhase8Marketing api={api} onNavigate={jest.fn()} />);
  await fireEvent.press(toggle('Feedback marketing email preference'));
  const { email_subscribed, categories } = record(true, { feedback: false });
  expect(sent).toEqual([{ email_subscribed, categories }]);
  expect(toggle('Feedback marketing email preference')).not.toBeChecked();
  expect(screen.getByText('Marketing Preferences Saved')).toBeVisible();

  // One category is missing: nobody knows what was saved.
  answers[`PUT ${path}`] = { ...record(false), categories: {} };
  let reads = 0;
  answers[`GET ${path}`] = () =>
    reads++ === 0
      ? record(true)
      : new Promise((done) => {
          answer = () => done(record(true));
        });
  await fireEvent.press(toggle('Optional marketing email subscription'));
  expect(toggle('Optional marketing email subscription')).toBeDisabled();
  await act(async () => answer());
  expect(toggle('Optional marketing email subscription')).toBeChecked();
  expect(toggle('Optional marketing email subscription')).toBeEnabled();
  expect(screen.getByText('Could not save your choices. Please try again.')).toBeVisible();

  // Only the answer is lost: the record holds what was chosen.
  answers[`GET ${path}`] = () => record(reads++ === 2);
  await fireEvent.press(toggle('Optional marketing email subscription'));
  expect(toggle('Optional marketing email subscription')).not.toBeChecked();
  expect(screen.getByText('Marketing Preferences Saved')).toBeVisible();
});

const off = { email: false, push: false };
const choices = Object.fromEntries(communicationCategories.map(({ key }) => [key, off]));
const tracking = { analytical: false, targeting: true };
test.each([
  [
    'communication',
    DriverPhase8Communication,
    { choices },
    'Travelling Push notifications',
    { choices: { ...choices, travelling: { email: false, push: true } } },
  ],
  [
    'tracking',
    DriverPhase8Tracking,
    { ...tracking, necessary: true, collection_active: tracking },
    'Targeting Tracking',
    { analytical: false, targeting: false },
  ],
])(
  'the page of %s choices sends the one that was made, and leaves the others',
  async (name, Page, before, choice, after) => {
    const sent: unknown[] = [];
    const path = `/v1/driver/phase8/${name}`;
    const { api } = fakeBackend({
      [`GET ${path}`]: { ok: true, contract: 'VURO_DRIVER_PHASE8_V1', ...before },
      [`PUT ${path}`]: (body) => {
        sent.push(body);
        return {};
      },
    });
    await render(<Page api={api} onNavigate={jest.fn()} />);
    await fireEvent.press(toggle(choice));
    expect(sent).toEqual([after]);
  },
);

test('who allows one thing doesn’t allow again what they forbade on another phone', async () => {
  const sent: unknown[] = [];
  const path = '/v1/driver/phase8/marketing';
  const { api, answers } = fakeBackend({ [`GET ${path}`]: record(true, { feedback: false }) });
  answers[`PUT ${path}`] = (body) => sent.push(body) && (body as object);
  await render(<DriverPhase8Marketing api={api} onNavigate={jest.fn()} />);
  const forbidden = { third_party_ads: false };
  answers[`GET ${path}`] = record(true, { feedback: false, ...forbidden });
  await fireEvent.press(toggle('Feedback marketing email preference'));
  const { email_subscribed, categories } = record(true, forbidden);
  expect(sent).toEqual([{ email_subscribed, categories }]);
  // What was forbidden after that shows with the next refresh.
  answers[`GET ${path}`] = record(false);
  await act(async () => requestScreenRefresh());
  expect(toggle('Optional marketing email subscription')).not.toBeChecked();
});

test('the floating button goes back after a failed save, and no reading from before undoes one that worked', async () => {
  const path = '/v1/driver/phase7/preferences';
  const both = { quick_access_enabled: true, trip_widget_enabled: true };
  const { api, answers } = fakeBackend({ [`GET ${path}`]: both, [`PUT ${path}`]: 500 });
  await render(<DriverPhase7Settings api={api} onNavigate={jest.fn()} />);
  const button = () => toggle('Quick Access Floating Button');
  await fireEvent.press(button());
  expect(screen.getByText('Preferences could not be saved. Please try again.')).toBeVisible();
  expect(button()).toBeChecked();

  const sent: unknown[] = [];
  answers[`PUT ${path}`] = (body) => {
    sent.push(body);
    return body as object;
  };
  await fireEvent.press(button());
  expect(sent).toEqual([{ quick_access_enabled: false, trip_widget_enabled: true }]);
  expect(screen.getByText('Your app experience preferences have been saved.')).toBeVisible();
});
