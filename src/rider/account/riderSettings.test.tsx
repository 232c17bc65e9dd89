/*
 * Tests the tracking page alone and the message pages within the whole settings, on a fake backend
 * whose answers change midway. The main concern is a choice whose outcome isn't known: what the
 * switch shows meanwhile, whether it is sent again and where a failure is told. Revisions in the
 * answers tell the page whether its own change or somebody else's got through.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { outcomes } from '../../core/outcomes';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderSettings } from './RiderSettings';
import { RiderTracking } from './RiderTracking';

const tracking = '/v1/me/tracking-preferences';
const messages = '/v1/me/message-preferences';
/**
 * `analytical` is what the rider chose, `collected` what the backend says it gathers. Targeting is
 * off in both throughout.
 */
const trackingAt = (revision: number, analytical: boolean, collected = false) => ({
  ok: true,
  contract: 'VURO_TRACKING_PREFERENCES_1',
  necessary: true,
  collection: { analytical: collected, targeting: false },
  snapshot: { user_id: 'u1', revision, updated_at: null, values: { analytical, targeting: false } },
});
const toggle = (name: string) => screen.getByRole('switch', { name });
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

// The choice is made on revision 3, and `held` is what the backend has when asked again. Revision
// 4 with the choice in it: it arrived, one PATCH in all. Still 3: it didn't, so a second PATCH
// follows. Revision 5 without it: another change came in between, and that one stands.
test.each([
  ['that arrived isn’t sent again', trackingAt(4, true), 1, 'Changes saved', true],
  ['that never arrived is sent once more', trackingAt(3, false), 2, 'Changes saved', true],
  [
    'makes way for what another phone chose',
    trackingAt(5, false),
    1,
    'Latest choices loaded. Review them before changing this setting again.',
    false,
  ],
])('a choice whose answer was lost and %s', async (_, held, sent, text, chosen) => {
  const { api, answers, calls } = fakeBackend({ [`GET ${tracking}`]: trackingAt(3, false) });
  await render(<RiderTracking api={api} onBack={jest.fn()} onPrivacy={jest.fn()} />);
  answers[`PATCH ${tracking}`] = 503;
  await fireEvent.press(toggle('Analytical tracking'));
  // The switch keeps the position that was chosen while its fate is unknown, and the other switch
  // is locked until then.
  expect(toggle('Analytical tracking')).toBeChecked();
  expect(toggle('Targeting tracking')).toBeDisabled();

  answers[`GET ${tracking}`] = held;
  // Only the row that sends again gets to see this answer; the other two settle on the read alone.
  answers[`PATCH ${tracking}`] = trackingAt(4, true);
  await press('Retry preferences');
  expect(calls.filter((call) => call.startsWith('PATCH'))).toHaveLength(sent);
  expect(screen.getByText(text)).toBeVisible();
  expect(screen.getByRole('switch', { name: 'Analytical tracking', checked: chosen })).toBeVisible();
  expect(toggle('Targeting tracking')).toBeEnabled();
});

test('what another phone chose shows on return to the app', async () => {
  const { api, answers } = fakeBackend({ [`GET ${tracking}`]: trackingAt(3, false) });
  await render(<RiderTracking api={api} onBack={jest.fn()} onPrivacy={jest.fn()} />);
  answers[`GET ${tracking}`] = trackingAt(4, true);
  // `addEventListener` is a mock here, so the listeners registered so far can be taken from its
  // calls: the second argument is the one to tell.
  const told = jest.mocked(AppState.addEventListener).mock.calls.map(([, tell]) => tell);
  // Leaving comes before returning, as on a phone, and every listener hears both.
  for (const state of ['background', 'active'] as const)
    await act(async () => told.forEach((tell) => void tell(state)));
  expect(toggle('Analytical tracking')).toBeChecked();
});

// The rider's own choice is on in this answer, and still it is refused because of `collection`.
// The page then offers a retry, as it does when nothing has loaded.
test('a backend that collects what it may not is taken for none', async () => {
  const { api } = fakeBackend({ [`GET ${tracking}`]: trackingAt(3, true, true) });
  await render(<RiderTracking api={api} onBack={jest.fn()} onPrivacy={jest.fn()} />);
  expect(screen.getByRole('button', { name: 'Retry tracking preferences' })).toBeVisible();
  expect(toggle('Analytical tracking')).toBeDisabled();
});

test('one choice is the same on both pages about messages, and its news goes by itself', async () => {
  jest.useFakeTimers();
  // All fourteen keys are needed, since an answer with one missing is refused.
  const values = Object.fromEntries(
    (
      'email_subscribed promotional_offers_email membership_email product_updates_email recommendations_email ' +
      'feedback_email third_party_ads_email smart_ride_suggestions_email travelling_email promotions_tips_push ' +
      'vuro_products_push travelling_push partner_offers_push suggestions_push'
    )
      .split(' ')
      .map((key) => [key, false]),
  );
  // `more` goes over the all-off values, so a case names only the choices that are on.
  const record = (revision: number, more: object = {}) => ({
    ok: true,
    contract: 'VURO_MESSAGE_PREFERENCES_1',
    snapshot: { user_id: 'u1', revision, updated_at: null, values: { ...values, ...more } },
  });
  const { api, answers } = fakeBackend({
    [`GET ${messages}`]: record(0),
    [`PATCH ${messages}`]: record(1, { third_party_ads_email: true }),
  });
  await render(
    <LayerHost>
      <RiderSettings
        api={api}
        onBack={jest.fn()}
        onPermissions={jest.fn()}
        onSignOut={jest.fn()}
        onExistingTrips={jest.fn()}
      />
    </LayerHost>,
  );
  await press('Communication preferences');
  await press('Manage marketing email');
  await fireEvent.press(toggle('Third-Party Ads'));
  expect(screen.getByText('Changes saved')).toBeVisible();
  await press('Back to Communication');
  // The news has gone after three seconds without anybody dismissing it.
  await act(async () => jest.advanceTimersByTime(3000));
  expect(screen.queryByText('Changes saved')).toBeNull();
  // "Third-Party Ads" and "Partner Offers, Email" share the key `third_party_ads_email`, so a
  // change on one page must show on the other.
  expect(toggle('Partner Offers, Email')).toBeChecked();

  // Whoever is back in the settings by then hears of a failure there.
  let fail = () => {};
  // The save hangs until `fail` is called, which leaves time to go back to the settings first.
  answers[`PATCH ${messages}`] = () => new Promise((_, lost) => (fail = () => lost(new Error())));
  await fireEvent.press(toggle('Partner Offers, Email'));
  await press('Back to Settings');
  // Nothing is told yet: the save is still under way and may succeed.
  expect(outcomes.get()).toEqual([]);
  await act(async () => fail());
  expect(outcomes.get()).toMatchObject([{ page: 'Settings', failed: true }]);
  await press('Communication preferences');
  // Opening the page again takes the outcome away, so the failure isn't told a second time.
  expect(outcomes.get()).toEqual([]);
  jest.useRealTimers();
});
