/*
 * Runs the whole monitor on a fake backend and checks what a traveller can read and press as the
 * answers change. Each test starts on the page of a single ride, which open has loaded and
 * pressed. A test then swaps entries in answers and moves the fake clock on, so that the regular
 * asking picks them up.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { writeLocalValue } from '../../../core/localStore';
import { LayerHost } from '../../../ui/layers/LayerHost';
import type { Hold } from '../hold';
import { ownFamily } from '../members/sampleFamily';
import { RiderFamilyMonitor } from './RiderFamilyMonitor';
import { memberAnswer, ownRide, ride } from './sampleMonitor';

jest.mock('../../../maps/RideMap', () => ({ RideMap: () => null }));
jest.useFakeTimers();

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.press(button(name));
/**
 * A ride that is already shared: its permission is active and it can be stopped.
 */
const shared = { ...ownRide, permission: 'ACTIVE', revision: 1, expires_at: ride.expires_at, can_stop: true };
const path = `GET /v1/me/family/${ownFamily.id}/ride-monitor`;

async function open(trip: object, membershipBlocked: Hold = false) {
  // The regular asking is skipped unless the app counts as active, so without this line later
  // answers would never be fetched.
  AppState.currentState = 'active';
  const backend = fakeBackend({ [path]: { ...memberAnswer, trips: [trip] } });
  await render(
    <LayerHost>
      <RiderFamilyMonitor
        api={backend.api}
        familyId={ownFamily.id}
        onRecheck={jest.fn()}
        membershipBlocked={membershipBlocked}
        onActivity={jest.fn()}
        onBack={jest.fn()}
      />
    </LayerHost>,
  );
  await press(/^Open monitored trip/);
  return backend;
}
// A change still waiting for its answer is kept in local storage. The last test ends with one,
// which must not leak into another test.
afterEach(() => writeLocalValue('vuro.rider.family.monitor.u1.pending.v1', null));

test('a ride is shared only after a yes to this very ride as it stands', async () => {
  const { answers } = await open(ownRide);
  await press('Review sharing this ride');
  expect(button('Confirm sharing this ride')).toBeDisabled();
  await fireEvent.press(screen.getByRole('checkbox'));
  expect(button('Confirm sharing this ride')).toBeEnabled();

  // After a look at another page, the traveller has to agree again.
  await press('Keep ride private');
  // Opening the review a second time must start with an empty box, though it was ticked before.
  await press('Review sharing this ride');
  expect(screen.getByRole('checkbox')).not.toBeChecked();
  await fireEvent.press(screen.getByRole('checkbox'));

  // It was shared and stopped on another phone meanwhile.
  answers[path] = { ...memberAnswer, trips: [{ ...ownRide, revision: 2 }] };
  // Five seconds is one turn of the asking. It brings revision 2, while the open question still
  // belongs to the earlier one, so even a ticked box doesn't enable the button.
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect(screen.getByText(/^Sharing changed/)).toBeOnTheScreen();
  expect(button('Confirm sharing this ride')).toBeDisabled();
});

test('nobody reads that their ride is shared once the family is out of reach', async () => {
  const { answers } = await open(ownRide);
  // The command is spread back into the answer, so that it matches the request that was sent; the
  // fields after it add the outcome.
  answers['POST /v1/me/family/ride-monitor/commands'] = (sent) => ({
    ...{ ...memberAnswer, ...Object(sent), status: 'SHARED', revision: 1, expires_at: ride.expires_at },
  });
  await press('Review sharing this ride');
  await fireEvent.press(screen.getByRole('checkbox'));
  await press('Confirm sharing this ride');
  await act(() => jest.advanceTimersByTimeAsync(1));
  expect(screen.getByText(/^Sharing permission saved. Current/)).toBeOnTheScreen();

  answers[path] = 503;
  // Six seconds is longer than one turn, so the new answer has surely been asked for. After the
  // 503 the permission is still reported as saved, but without the sentence about the current
  // state.
  await act(() => jest.advanceTimersByTimeAsync(6000));
  expect(screen.getByText('Sharing permission saved.')).toBeOnTheScreen();
  answers[path] = 404;
  // A 404 goes further than a 503: the family itself is out of reach, so the confirmation has to
  // disappear too.
  await act(() => jest.advanceTimersByTimeAsync(6000));
  expect(screen.getByText('Family ride monitoring is unavailable')).toBeOnTheScreen();
  expect(screen.queryByText(/^Sharing permission saved/)).toBeNull();
});

test('sharing can be stopped while nothing new may be shared', async () => {
  await open(ownRide, 'change');
  expect(button('Review sharing this ride')).toBeDisabled();
  // The first screen has to go before the second is rendered, or the queries could find buttons of
  // both.
  await screen.unmount();
  const { answers } = await open(shared, 'change');
  const asked = jest.fn();
  // "Shared" is no answer to a stop, which stays open.
  answers['POST /v1/me/family/ride-monitor/commands'] = (sent) => {
    asked(sent);
    return { ...memberAnswer, ...Object(sent), status: 'SHARED', revision: 2, expires_at: ride.expires_at };
  };
  await press('Stop sharing');
  await press('Confirm stop sharing');
  // The hold named "change" did not keep the stop from being sent.
  expect(asked).toHaveBeenCalledWith(expect.objectContaining({ job_id: ride.job_id, action: 'REVOKE' }));
  // The answer repeats the command but says SHARED, which doesn't settle a REVOKE, so the change
  // is shown as unconfirmed.
  expect(screen.getByText('Sharing change not confirmed yet')).toBeOnTheScreen();
});
