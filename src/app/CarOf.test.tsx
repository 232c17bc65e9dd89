import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { requestScreenRefresh } from '../core/screenRefresh';
import { delivery } from '../courier/sampleDelivery';
import { KnownCar } from '../rider/pickup/CarCard';
import { meetDriver } from '../rider/pickup/metDriver';
import { CarOf } from './CarOf';

test('whoever reads about an earlier parcel keeps the car that they met last', async () => {
  AppState.currentState = 'active';
  const job = { ...delivery, job_status: 'COMPLETED' as const };
  const over = { job_id: job.id, job_status: job.job_status, driver: null, contact: null };
  const { api } = fakeBackend({ [`GET /v1/jobs/${job.id}/live-map`]: over });
  meetDriver({ id: 'now' }, { vehicle: { registration_number: 'WV 76 NY GP' } });
  await render(
    <>
      <CarOf api={api} job={job} />
      <KnownCar ride="now" />
    </>,
  );
  await act(async () => requestScreenRefresh());
  expect(screen.getByText('WV 76 NY GP')).toBeVisible();
  expect(screen.queryByText('Plate unavailable')).toBeNull();
});
