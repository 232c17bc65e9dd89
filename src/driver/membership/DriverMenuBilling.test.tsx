import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { phoneDay } from '../../ui/formats/days';
import { LayerHost } from '../../ui/layers/LayerHost';
import { Page } from '../../ui/page/layout';
import { DriverMenuBilling } from './DriverMenuBilling';

AppState.currentState = 'active';
const portal = '/v1/driver/portal';
const member = { active_plan: 'MONTHLY_MEMBERSHIP', current_period_end: '2099-01-31' };

async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const backend = fakeBackend({
    'GET /v1/driver/billing': { active_plan: 'COMMISSION', selected_plan: 'COMMISSION' },
    [`GET ${portal}/payment-choice`]: { choice: null },
    ...answers,
  });
  await render(
    <LayerHost>
      <Page>
        <DriverMenuBilling api={backend.api} />
      </Page>
    </LayerHost>,
  );
  return { ...backend, writes: () => backend.calls.filter((call) => !call.startsWith('GET')) };
}
const press = async (name: string) => {
  await fireEvent.press(screen.getByRole('button', { name }));
  await act(async () => new Promise(setImmediate));
};

test('a membership is chosen, and the way back leads through what was chosen', async () => {
  const sent: unknown[] = [];
  await open({
    [`PUT ${portal}/payment-choice`]: (body) => sent.push(body) && { confirmed: sent.length > 1 },
  });
  await press('Explore Monthly Membership');
  await press('Choose Membership');
  await fireEvent.press(screen.getByRole('switch', { name: 'Enable Automatic Monthly Billing' }));
  await press('Review Selection');
  await press('Continue to Add Payment Card');
  expect(screen.getByText(/could not complete that action/)).toBeVisible();
  await press('Continue to Add Payment Card');
  expect(screen.getByText('Add a Payment Card')).toBeVisible();
  expect(sent[1]).toEqual({ start_date: phoneDay(), automatic_billing: true });
  await fireEvent.press(
    screen.getAllByRole('button', { name: 'Back to Membership Selection' }).at(0) as never,
  );
  for (const page of ['Vuro Monthly Membership', 'Choose how you pay', 'Membership & Payments'])
    await press(`Back to ${page}`);
  expect(screen.getByText('Payment overview')).toBeVisible();
});

test('a cancellation that nobody confirmed changes nothing; one that ends the membership names its day', async () => {
  const cancel = `POST ${portal}/membership-management/cancel`;
  const record = { ok: true, paid_period_end: '2099-01-31', capabilities: { cancel_paid: true } };
  const read = `GET ${portal}/membership-management`;
  const { answers } = await open({
    'GET /v1/driver/billing': member,
    [read]: record,
    [cancel]: { confirmed: 'true' },
  });
  await press('Manage Membership');
  await press('Cancel Membership');
  expect(screen.getByText(/remains active through 31 Jan 2099/)).toBeVisible();
  await press('Confirm Cancellation');
  expect(screen.getByText(/^We could not confirm that change/)).toBeVisible();

  answers[cancel] = { confirmed: true };
  answers[read] = { ...record, cancellation_effective_at: '2099-01-31' };
  await press('Confirm Cancellation');
  expect(screen.getByText('Membership Ends: 31 Jan 2099')).toBeVisible();
  expect(screen.getByText('Cancellation scheduled for the end of your paid period.')).toBeVisible();
});

test('a question that something else has answered isn’t asked again by itself', async () => {
  const read = `GET ${portal}/membership-management`;
  const record = { ok: true, paid_period_end: '2099-01-31', capabilities: { cancel_paid: true } };
  const { answers } = await open({ 'GET /v1/driver/billing': member, [read]: record });
  await press('Manage Membership');
  await press('Cancel Membership');
  expect(screen.getByText('Cancel Your Membership?')).toBeVisible();
  // Another phone cancels, and reactivates.
  for (const now of [{ ...record, capabilities: { reactivate: true } }, record]) {
    answers[read] = now;
    await act(async () => requestScreenRefresh());
  }
  expect(screen.queryByText('Cancel Your Membership?')).toBeNull();
});

test.each(['at once', 'once it can be read again'])(
  'a change whose answer was lost is told %s, and isn’t asked for again',
  async (when) => {
    const read = `GET ${portal}/payment-cards`;
    const capabilities = { remove_card: true };
    const card = { id: '1', brand: 'Visa', last4: '4242' };
    const without = { ok: true, cards: [], capabilities };
    const { answers, writes } = await open({
      [read]: { ok: true, cards: [card], capabilities },
      'GET /v1/driver/billing': member,
      [`DELETE ${portal}/payment-cards/1`]: () => {
        answers[read] = when === 'at once' ? without : 500;
        throw new TypeError('Network request failed');
      },
    });
    await press('Manage Payment Method');
    await press('Options for card ending 4242');
    await press('Remove Card');
    await press('Remove Card');
    answers[read] = without;
    await act(async () => requestScreenRefresh());
    await screen.findByText(/^Payment card removed/, {}, { timeout: 3000 });
    expect(screen.queryByText('Remove Payment Card?')).toBeNull();
    expect(writes()).toHaveLength(1);
  },
);

test('the card that pays for the next month stays', async () => {
  const cards = [
    { id: '1', brand: 'Visa', last4: '4242', used_for_automatic_billing: true },
    { id: '2', brand: 'Visa', last4: '1115', is_default: true },
  ];
  const { writes } = await open({
    'GET /v1/driver/billing': member,
    [`GET ${portal}/payment-cards`]: { ok: true, cards, capabilities: { remove_card: true } },
    [`DELETE ${portal}/payment-cards/2`]: { confirmed: true },
  });
  await press('Manage Payment Method');
  for (const last4 of ['1115', '4242']) {
    await press(`Options for card ending ${last4}`);
    await press('Remove Card');
    await press('Remove Card');
  }
  expect(writes()).toEqual([`DELETE ${portal}/payment-cards/2`]);
  // The card that was removed before is no longer spoken of.
  expect(screen.getByText(/^Add and verify another payment card/)).toBeVisible();
  expect(screen.queryByText(/^Payment card removed/)).toBeNull();
});

test('what a driver just did on a page outlives a read that fails', async () => {
  const { answers } = await open({ [`GET ${portal}/payment-history`]: { ok: true, transactions: [] } });
  await press('View Payment History');
  await press('Custom Date Range');
  await fireEvent.changeText(screen.getByLabelText('Start date'), '2026-02-30');
  await press('Apply Date Range');
  expect(screen.getByText(/^Choose a valid start and end date/)).toBeVisible();
  answers['GET /v1/driver/billing'] = 500;
  await act(async () => requestScreenRefresh());
  const told = /^We couldn't load your payment model/;
  expect(screen.getByText(told, { includeHiddenElements: true })).toBeTruthy();
  expect(screen.getByLabelText('Start date')).toHaveProp('value', '2026-02-30');
});

test('nobody goes on to pay while their plan can’t be read, and they go on where they were', async () => {
  const { answers } = await open({});
  for (const step of ['Explore Monthly Membership', 'Choose Membership', 'Review Selection'])
    await press(step);
  const pay = () => screen.queryByRole('button', { name: 'Continue to Add Payment Card' });
  expect(pay()).toBeVisible();
  answers['GET /v1/driver/billing'] = 500;
  await act(async () => requestScreenRefresh());
  expect(pay()).toBeNull();
  answers['GET /v1/driver/billing'] = { active_plan: 'COMMISSION' };
  await act(async () => requestScreenRefresh());
  expect(pay()).toBeVisible();
});
