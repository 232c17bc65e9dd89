import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { usePolling } from '../../core/usePolling';
import { ride } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { useTripHelp } from '../../trip/useTripHelp';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderJourneyScreen } from './RiderJourneyScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));

const live = { ok: true, environment: 'live' };
const trip = `/v1/paystack/live/trips/${ride.id}`;
const billingPath = 'GET /v1/paystack/live/billing';
const id = 'aaaaaaaa-0000-4000-8000-000000000001';
const billing = {
  ...live,
  provider: 'PAYSTACK',
  wallet_credit_cents: 0,
  cards: [{ id, last4: '4081', brand: 'visa', reusable: true, active: true }],
  operations: [],
};

function Trip(props: TripScreenProps) {
  const poll = usePolling(
    async () => readJobDetail(await props.api.request(`/v1/jobs/${props.id}`)),
    props.id,
  );
  const help = useTripHelp();
  return poll.data ? <RiderJourneyScreen {...props} trip={poll} help={help} /> : null;
}

/** A ride for which R100 was charged, and which cost R120 in the end. */
async function open(answers: Parameters<typeof fakeBackend>[0] = {}) {
  AppState.currentState = 'active';
  const job = {
    ...ride,
    rider_user_id: 'u1',
    job_status: 'COMPLETED',
    payment_method: 'CARD',
    final_total_cents: 12_000,
  };
  const backend = fakeBackend({
    [`GET /v1/jobs/${ride.id}`]: { ok: true, job, stops: [] },
    [`GET ${trip}`]: {
      ...live,
      payment_confirmed: true,
      operation: { id: 'o1', state: 'PAID', amount_cents: 10_000 },
    },
    [`GET ${trip}/final`]: {
      ...live,
      settlement: { status: 'ADJUSTMENT_REQUIRED', adjustment_due_cents: 2000 },
    },
    [billingPath]: billing,
    ...answers,
  });
  const nothing = () => undefined;
  await render(
    <LayerHost>
      <Trip
        api={backend.api}
        id={ride.id}
        role="rider"
        onBack={nothing}
        onChanged={async () => undefined}
        onImmersiveChange={nothing}
      />
    </LayerHost>,
  );
  await act(async () => undefined);
  return backend;
}
const press = async (name: string) =>
  act(async () => fireEvent.press(await screen.findByRole('button', { name })));
const agree = async () => act(async () => fireEvent.press(await screen.findByRole('checkbox')));

test.failing('a difference whose payment was never answered is paid under the same key, so only once', async () => {
  const keys = new Set<string>();
  await open({
    [`POST ${trip}/final-adjustment`]: ({ payment_request_key }: { payment_request_key: string }) => {
      keys.add(payment_request_key);
      throw new TypeError('Network request failed');
    },
  });
  for (const _ of [1, 2]) {
    await press('View payment status');
    await agree();
    await press('Pay final fare difference');
    await press('Back to trip summary');
  }
  expect(keys.size).toBe(1);
});

test.failing('a card and the consent to its charge outlive one failed look at the saved cards', async () => {
  const { answers } = await open();
  await press('View payment status');
  await agree();
  for (const answer of [503, billing]) {
    answers[billingPath] = answer;
    await act(async () => requestScreenRefresh());
  }
  expect(screen.getByRole('checkbox')).toBeChecked();
});
