import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { usePolling } from '../../core/usePolling';
import { ride, tracking } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { useTripHelp } from '../../trip/useTripHelp';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderPickupScreen } from './RiderPickupScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));

function Trip(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  return <RiderPickupScreen {...props} trip={trip} help={useTripHelp()} />;
}

test.failing('a rider who reports the wrong car hears what becomes of the fare that their card paid', async () => {
  AppState.currentState = 'active';
  const job = { ...ride, job_status: 'DRIVER_ARRIVED', payment_method: 'CARD' };
  const report = { reference: 'VS-482913' };
  const answers: Record<string, () => unknown> = {
    'live-map': () => ({ ...tracking.data, job_status: job.job_status }),
    'pickup-safety': () => ({
      details_confirmed_at: '',
      mismatch_case: job.job_status === 'CANCELLED' ? report : null,
    }),
    'pickup-safety/report-mismatch': () => {
      Object.assign(job, { job_status: 'CANCELLED', dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' });
      return { ok: true, job_status: 'CANCELLED', investigation_opened: true, ...report };
    },
  };
  const request = async (path: string) => {
    const step = path.split(`${ride.id}/`)[1];
    return step ? (answers[step]?.() ?? {}) : structuredClone({ job, stops: [] });
  };
  const nothing = () => undefined;
  await render(
    <LayerHost>
      <Trip
        api={{ request, epoch: 0, session: { user: { id: 'rider' } } } as never}
        id={ride.id}
        role="rider"
        onBack={nothing}
        onChanged={async () => undefined}
        onImmersiveChange={nothing}
      />
    </LayerHost>,
  );
  await fireEvent.press(await screen.findByRole('button', { name: 'Mismatch? Report & cancel' }));
  await screen.findByText('Trip cancelled');
  expect(await screen.findByText(/refund/i)).toBeVisible();
});
