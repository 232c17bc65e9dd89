import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { usePolling } from '../../core/usePolling';
import { ride } from '../../trip/sampleRide';
import { readJobDetail, type TripScreenProps } from '../../trip/tripRecords';
import { useTripHelp } from '../../trip/useTripHelp';
import { LayerHost } from '../../ui/layers/LayerHost';
import { jobId, nobodyCame, rider } from '../family/reports/sampleWallet';
import { RiderPickupScreen } from './RiderPickupScreen';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));

function Host(props: TripScreenProps) {
  const trip = usePolling(async () => readJobDetail(await props.api.request('/')), props.id);
  return <RiderPickupScreen {...props} trip={trip} help={useTripHelp()} newStop={[null, () => undefined]} />;
}

test('whoever waits for a driver reads at once that the search has ended for good', async () => {
  AppState.currentState = 'active';
  const paid = { job_status: 'NO_DRIVER_FOUND', payment_method: 'FAMILY_WALLET', final_total_cents: null };
  const job: Record<string, unknown> = { ...ride, id: jobId, rider_user_id: rider, ...paid };
  let payment: object = {
    ...{ ...nobodyCame, status: 'SEARCH_RETRY', final_cents: null, no_driver_final: false },
    retry_until: '2027-03-01T10:35:00.000Z',
  };
  const about = { ok: true, contract: 'VURO_FAMILY_WALLET_SETTLEMENT_1', user_id: rider, job_id: jobId };
  const request = async (path: string) =>
    path.endsWith('family-wallet-payment')
      ? { ...about, applies: true, ...payment }
      : path === '/'
        ? structuredClone({ job, stops: [] })
        : {};
  const api = { request, epoch: 0, session: { user: { id: rider } } } as never;
  const nothing = () => undefined;
  await render(
    <LayerHost>
      <Host
        {...{ api, id: jobId, role: 'rider', onBack: nothing, onImmersiveChange: nothing }}
        onChanged={async () => undefined}
      />
    </LayerHost>,
  );
  await screen.findByText('Still finding your driver');

  payment = nobodyCame;
  job.final_total_cents = 0;
  await act(async () => requestScreenRefresh());
  await screen.findByText('No driver found');
});
