import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState, Linking } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { usePolling } from '../../core/usePolling';
import { safetyRide } from '../../trip/safetyRide';
import { ago, ride, tracking } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { useTripHelp } from '../../trip/useTripHelp';
import { LayerHost } from '../../ui/layers/LayerHost';
import { held } from '../booking/samplePlan';
import { KnownCar } from './CarCard';
import { RiderPickupScreen } from './RiderPickupScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));

function Host(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  return <RiderPickupScreen {...props} trip={trip} help={useTripHelp()} newStop={[null, () => undefined]} />;
}

type Answers = Record<string, () => unknown>;

/** A rider whose driver is at the pickup, and a backend that knows this one ride. */
async function meet(answers: Answers = {}, changes: Partial<Job> = {}) {
  AppState.currentState = 'active';
  const job = { ...ride, job_status: 'DRIVER_ARRIVED', ...changes } as typeof ride & Record<string, unknown>;
  const check = { details_confirmed_at: '', mismatch_case: null as object | null };
  const backend: Answers = {
    'live-map': () => ({ ...tracking.data, job_status: job.job_status }),
    'pickup-safety': () => ({ ...check }),
    'pickup-safety/confirm-details': () => {
      check.details_confirmed_at = ago(0);
      return { ok: true, ...check };
    },
    'pickup-safety/report-mismatch': () => {
      Object.assign(job, { job_status: 'CANCELLED', dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' });
      check.mismatch_case = { reference: 'VS-482913' };
      return { ok: true, job_status: 'CANCELLED', investigation_opened: true, ...check.mismatch_case };
    },
    'start-pin': () => {
      job.job_status = 'WAITING_FOR_VERIFICATION';
      return { start_pin: '0427', pin_digits: 4, pin_expires_at: ago(-300) };
    },
    'cancellation-preview': () => ({ can_cancel: true, cancellation_fee_cents: 2500 }),
    ...answers,
  };
  const request = async (path: string) => {
    if (path.startsWith('/v1/rider/booking-eligibility')) return backend.security?.();
    const step = path.startsWith('/v1/paystack') ? 'card' : (path.split(`${ride.id}/`).at(1) ?? '');
    if (step) return backend[step]?.() ?? {};
    return backend.ride?.() ?? structuredClone({ job, stops: [] });
  };
  const api = { request, epoch: 0, session: { user: { id: 'rider' } } } as never;
  const nothing = () => undefined;
  await render(
    <LayerHost>
      <Host
        api={api}
        id={ride.id}
        role="rider"
        onBack={nothing}
        onChanged={async () => undefined}
        onImmersiveChange={nothing}
      />
    </LayerHost>,
  );
  return { job, backend };
}
const press = async (name: string) =>
  fireEvent.press(await screen.findByRole('button', { name, disabled: false }));
const lost = () => {
  throw lostAnswer();
};

test('a car that the app can’t describe can’t be confirmed', async () => {
  const { backend } = await meet({ 'live-map': lost });
  await screen.findByRole('alert');
  expect(screen.getByRole('button', { name: 'Yes, details match' })).toBeDisabled();
  expect(screen.getByRole('button', { name: 'Mismatch? Report & cancel' })).toBeEnabled();

  backend['live-map'] = () => ({ ...tracking.data, job_status: 'DRIVER_ARRIVED' });
  await act(async () => requestScreenRefresh());
  await screen.findByText('JR 45 KL GP');
  await press('Yes, details match');
  await screen.findByText('Details checked');
});

test('the shield above the map opens the safety tools', async () => {
  safetyRide.set(null);
  await meet();
  await press('Trip safety');
  expect(safetyRide.get()).toBe(ride.id);
});

test('the PIN shows though the check can’t be read again', async () => {
  const { backend } = await meet();
  await press('Yes, details match');
  await screen.findByText('Details checked');
  backend['pickup-safety'] = lost;
  await press('Reveal trip PIN');
  await screen.findByLabelText('Pickup PIN 0 4 2 7');
});

test('driver and plate stay while the ride moves on over a line that breaks, and after a report', async () => {
  const { backend } = await meet();
  const named = () => expect(screen.getByText('JR 45 KL GP')).toBeVisible();
  await press('Yes, details match');
  await screen.findByText('Details checked');
  backend['live-map'] = lost;
  await press('Reveal trip PIN');
  await screen.findByLabelText('Pickup PIN 0 4 2 7');
  named();
  await press('Mismatch? Report & cancel');
  await screen.findByText('Report reference: VS-482913');
  named();
});

test('a driver who gives the ride up at the door is still named, and never taken for the next one', async () => {
  const { job } = await meet();
  await screen.findByText('JR 45 KL GP');
  Object.assign(job, { job_status: 'SEARCHING', driver_user_id: null });
  await act(async () => requestScreenRefresh());
  await screen.findByText('No longer your driver');
  expect(screen.getByText('JR 45 KL GP')).toBeVisible();
  await screen.unmount();
  await render(<KnownCar ride={ride.id} />);
  expect(screen.queryByText('JR 45 KL GP')).toBeNull();
});

test('a check of the car whose answer was lost isn’t said to have failed', async () => {
  const { backend } = await meet();
  const confirm = backend['pickup-safety/confirm-details'];
  backend['pickup-safety/confirm-details'] = () => {
    confirm?.();
    return lost();
  };
  await press('Yes, details match');
  await screen.findByText('Details checked');
  await screen.findByRole('button', { name: 'Reveal trip PIN', disabled: false });
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a check that can’t be read says so', async () => {
  await meet({ 'pickup-safety': lost });
  await press('Yes, details match');
  await screen.findByRole('alert');
});

test('a report whose answer was lost has still cancelled the ride, and safety tools are at hand', async () => {
  const { backend } = await meet();
  const report = backend['pickup-safety/report-mismatch'];
  backend['pickup-safety/report-mismatch'] = () => {
    report?.();
    return lost();
  };
  await press('Mismatch? Report & cancel');
  await screen.findByText('Report reference: VS-482913');
  expect(screen.queryByRole('alert')).toBeNull();

  await press('Contact safety support');
  await press('Emergency and safety options');
  await press('Open trip safety tools');
  expect(safetyRide.get()).toBe(ride.id);
});

test.each([
  ['at night', held, 1],
  ['after ten rides', { ...held, completed_rides: 10, milestone_required: true }, 0],
])('a ride that waits for its rider’s identity %s leads to the Security Check', async (_, check, tips) => {
  await meet(
    { security: () => check },
    {
      job_status: 'SEARCHING',
      booking_mode: 'SCHEDULED',
      dispatch_paused: true,
      dispatch_pause_reason: 'RIDER_SECURITY_VERIFICATION_REQUIRED',
    },
  );
  await screen.findByText('Your Security Check comes first');
  expect(screen.queryByText(/support review/i)).toBeNull();
  expect(await screen.findByText(/need an approved identity/)).toBeVisible();
  await act(() => requestScreenRefresh());
  // Only a rider who needs the check at night alone is told to move the ride to the daytime.
  expect(screen.queryAllByText(/move this ride to the daytime/)).toHaveLength(tips);
  await press('Open Security Check');
  expect(screen.getByTestId('security-check-sheet-content')).toBeVisible();
});

test('while the bank hasn’t decided, the sheet names the payment and nothing promises a start', async () => {
  const operation = { id: 'o1', state: 'CUSTOMER_ACTION_REQUIRED' };
  await meet({ card: () => ({ ok: true, environment: 'live', operation }) }, { payment_method: 'CARD' });
  await screen.findByText(/^Card payment needs action/);
  expect(screen.getByText('The ride can start once your card payment is confirmed.')).toBeVisible();
});

test('the strong button leads to a card payment that keeps the ride from starting', async () => {
  const operation = { id: 'o1', state: 'CUSTOMER_ACTION_REQUIRED' };
  const card = () => ({ ok: true, environment: 'live', operation });
  await meet({ card }, { payment_method: 'CARD', job_status: 'DRIVER_EN_ROUTE' });
  await screen.findByText(/^Card payment needs action/);
  // Whoever wants to cancel the ride instead looks for that among the details.
  expect(screen.getByRole('button', { name: 'View details' })).toBeVisible();
  await press('View card payment');
  expect(await screen.findByText('Ride details')).toBeVisible();
});

test('who reports the wrong car hears what becomes of the fare that their card paid', async () => {
  await meet({}, { payment_method: 'CARD' });
  await press('Mismatch? Report & cancel');
  await screen.findByText('Trip cancelled');
  expect(await screen.findByRole('button', { name: 'Refresh refund status' })).toBeVisible();
});

test('a driver can be called while another step hangs on a bad line', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  await meet({ 'pickup-safety/confirm-details': () => new Promise(() => undefined) });
  await press('Yes, details match');
  await press('Call');
  expect(openURL).toHaveBeenCalledWith('tel:+27821234567');
});

test('a driver can still be called where the line breaks as they arrive', async () => {
  const { job, backend } = await meet({}, { job_status: 'DRIVER_EN_ROUTE' });
  await waitFor(() => expect(screen.getByRole('button', { name: 'Call' })).toBeEnabled());
  backend['live-map'] = lost;
  job.job_status = 'DRIVER_ARRIVED';
  await act(async () => requestScreenRefresh());
  await screen.findByText('Before you get in');
  expect(screen.getByRole('button', { name: 'Call' })).toBeEnabled();
});

test('a wrong car can be reported, though the ride couldn’t be read just now', async () => {
  const { backend } = await meet();
  await screen.findByText('JR 45 KL GP');
  backend.ride = lost;
  await act(async () => requestScreenRefresh());
  await screen.findByText(/The last confirmed ride is kept here/);
  const report = backend['pickup-safety/report-mismatch'];
  backend['pickup-safety/report-mismatch'] = () => {
    backend.ride = () => undefined;
    return report?.();
  };
  await press('Mismatch? Report & cancel');
  await screen.findByText('Report reference: VS-482913');
});

test('whoever cancels while the line breaks isn’t sent to refresh what that page can’t refresh', async () => {
  const { backend } = await meet();
  await press('View details');
  await press('Cancel ride');
  await screen.findByText('Need to cancel?');
  backend.ride = lost;
  await act(async () => requestScreenRefresh());
  expect(screen.getByRole('alert')).toHaveTextContent('Reconnecting to your ride');
});

test.each([
  ['was lost on its way', lost],
  ['the service couldn’t take', () => ({ ok: true, job_status: 'DRIVER_ARRIVED' })],
])('a report that %s keeps the ride, and says not to get in', async (_, answer) => {
  await meet({ 'pickup-safety/report-mismatch': answer });
  await press('Mismatch? Report & cancel');
  await screen.findByText(/do not enter the vehicle/);
  expect(screen.getByRole('button', { name: 'Mismatch? Report & cancel' })).toBeEnabled();
});

test('a warning about one driver, and the chat with them, are not for the next', async () => {
  const { job } = await meet({ 'pickup-safety/report-mismatch': () => ({ ok: false }) });
  await press('Mismatch? Report & cancel');
  await screen.findByText(/do not enter the vehicle/);
  await press('Message');
  await screen.findByLabelText('Messages');
  job.driver_user_id = 'another';
  await act(async () => requestScreenRefresh());
  expect(screen.queryByText(/do not enter the vehicle/)).toBeNull();
  expect(screen.queryByLabelText('Messages')).toBeNull();
});

test('a wrong car is reported while a PIN hangs on a bad line, and that PIN never shows', async () => {
  const pin = Promise.withResolvers<object>();
  const report = Promise.withResolvers<object>();
  await meet({ 'start-pin': () => pin.promise, 'pickup-safety/report-mismatch': () => report.promise });
  await press('Yes, details match');
  await press('Reveal trip PIN');
  await screen.findByText('Getting your PIN…');
  await press('Mismatch? Report & cancel');
  await screen.findByText('Submitting report…');
  await act(async () => pin.resolve({ start_pin: '0427', pin_digits: 4, pin_expires_at: ago(-300) }));
  expect(screen.queryByLabelText(/^Pickup PIN/)).toBeNull();
  await act(async () => report.resolve({ ok: false }));
  await screen.findByText(/do not enter the vehicle/);
});

test('a PIN whose fate is unknown is asked about before there is another', async () => {
  await meet({ 'start-pin': () => ({}) });
  await press('Yes, details match');
  await press('Reveal trip PIN');
  await press('Check pickup status');
  await screen.findByRole('button', { name: 'Generate a new PIN' });
});

test('a PIN that ran out just as the driver entered it reads as verified, not as expired', async () => {
  const { job } = await meet({
    'start-pin': () => ({ start_pin: '0427', pin_digits: 4, pin_expires_at: ago(-1.5) }),
  });
  await press('Yes, details match');
  await press('Reveal trip PIN');
  await screen.findByText(/^This PIN expired/, {}, { timeout: 4000 });
  Object.assign(job, { start_pin_verified_at: ago(0) });
  await act(async () => requestScreenRefresh());
  await screen.findByText('Pickup PIN verified');
  expect(screen.queryByText(/^This PIN expired/)).toBeNull();
});

test('a cancellation that was refused doesn’t look like one that succeeded', async () => {
  await meet({
    cancel: () => {
      throw new ApiError('CANCELLATION_FEE_CHANGED', 409);
    },
  });
  await press('View details');
  await press('Cancel ride');
  await press('Cancel ride');
  await fireEvent.press(await screen.findByRole('radio', { name: 'Change of plans' }));
  await press('Review cancellation');
  await press('Confirm cancellation');
  await screen.findAllByRole('alert');
  expect(screen.getByText('Cancel this request?')).toBeVisible();
});

test('a report that comes too late, for the driver has just left, says that nothing was reported or cancelled', async () => {
  const { job } = await meet({
    'pickup-safety/report-mismatch': () => {
      Object.assign(job, { job_status: 'SEARCHING', driver_user_id: null });
      throw new ApiError('JOB_NOT_IN_PROGRESS', 409);
    },
  });
  await press('Mismatch? Report & cancel');
  await screen.findByText('Searching for available drivers…');
  expect(screen.getByRole('alert')).toHaveTextContent(/nothing was reported or cancelled/i);
  await press('Got it');
  expect(screen.queryByRole('alert')).toBeNull();
});
