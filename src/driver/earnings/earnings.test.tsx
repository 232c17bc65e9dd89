import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverEarningsExperience } from './DriverEarningsExperience';
import { createEarningsPages } from './earningsState';
import { fitsPayout } from './payoutFilter';

const payout = (id: string) => ({ id, amount_cents: 100, payout_status: 'PAID' });

test('a payout belongs to the South African day on which it was asked for', () => {
  const fits = (requested_at: string | null, status: 'All' | 'PROCESSING' = 'All') =>
    fitsPayout({ ...payout('p'), requested_at }, { status, range: { from: '2026-02-01', to: '2026-02-28' } });
  expect(fits('2026-02-28T21:59:00Z')).toBe(true);
  expect(fits('2026-02-28T23:30:00Z')).toBe(false);
  expect(fits(null)).toBe(false);
  expect(fits('2026-02-28T10:00:00Z', 'PROCESSING')).toBe(false);
});

test('a payout that arrives late never stands under another', async () => {
  const answers = new Map<string, (answer: object) => void>();
  const pages = createEarningsPages({
    request: (path) => new Promise((answer) => answers.set(path.slice(-1), answer as never)),
  });
  pages.openPayout(payout('1'));
  pages.openPayout(payout('2'));
  await act(async () => answers.get('2')?.({ payout: payout('2'), settlement_ids: ['a'] }));
  await act(async () => answers.get('1')?.({ payout: payout('1'), settlement_ids: ['b', 'c'] }));
  expect(pages.get()).toMatchObject({ payout: { id: '2' }, links: ['a'], opening: false });

  pages.openPayout(payout('1'));
  pages.back();
  await act(async () => answers.get('1')?.({ payout: payout('1'), settlement_ids: [] }));
  expect(pages.get().page).toBe('payoutHistory');
});

test('credits lead to their trips, other dates to another reading, and an inbox to its payout', async () => {
  AppState.currentState = 'active';
  const asked: string[] = [];
  const api = {
    session: null,
    request: async (path: string): Promise<Record<string, unknown>> => {
      asked.push(path);
      if (path.endsWith('/payouts/p1')) return { payout: payout('p1'), settlement_ids: ['a', 'b'] };
      if (path.endsWith('/payouts')) return { payouts: [] };
      const item = { amount_cents: 500, posted_at: '2026-03-01T12:05:00Z', job_id: 'j1' };
      return {
        totals: { total_credited_cents: 0 },
        items: [
          { ...item, id: 'a', kind: 'TRIP' },
          { ...item, id: 'b', kind: 'TIP' },
        ],
      };
    },
  };
  const openTrip = jest.fn();
  const opened = jest.fn();
  const tab = (link: string | null) => (
    <LayerHost>
      <DriverEarningsExperience
        visible
        api={api}
        onOpenTrip={openTrip}
        initialPayoutId={link}
        onPayoutOpened={opened}
      />
    </LayerHost>
  );
  const { rerender } = await render(tab(null));
  // A driver who earned nothing reads R0.00. "Unavailable" is for what the backend didn't tell.
  expect(await screen.findByText(/^R0[.,]00$/)).toBeOnTheScreen();
  expect(screen.getAllByText('Unavailable').length).toBeGreaterThan(0);
  await fireEvent.press(screen.getByLabelText('Trip · 14:05'));
  expect(openTrip).toHaveBeenCalledWith('j1');
  await fireEvent.press(screen.getByLabelText('Tip credited · 14:05'));
  expect(screen.getByLabelText('View related trip')).toBeOnTheScreen();
  await fireEvent.press(screen.getByLabelText('Back to earnings'));
  await fireEvent.press(screen.getByLabelText('Choose dates: Today'));
  await fireEvent.press(screen.getByLabelText('This week'));
  expect(asked).toContain('/v1/driver/next/earnings?period=week');
  // The inbox may have told of a payout since, so the page that is opened is read again.
  asked.length = 0;
  await fireEvent.press(screen.getByLabelText('View earnings history'));
  expect(asked).toEqual(['/v1/driver/next/earnings?period=week', '/v1/driver/next/payouts']);

  await rerender(tab('p1'));
  expect(await screen.findByText('2 linked settlements')).toBeOnTheScreen();
  expect(opened).toHaveBeenCalledTimes(1);
});
