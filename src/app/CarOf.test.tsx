import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { requestScreenRefresh } from '../core/screenRefresh';
import { delivery } from '../courier/sampleDelivery';
import { KnownCar } from '../rider/pickup/CarCard';
import { meetDriver } from '../rider/pickup/metDriver';
import { CarOf } from './CarOf';

test.each([
  ['an earlier parcel', 'COMPLETED', null, []],
  [
    'a parcel on its way',
    'IN_PROGRESS',
    { vehicle: { registration_number: 'JR 45 KL GP' } },
    ['JR 45 KL GP'],
  ],
] as const)(
  'whoever reads about %s still knows the car of their ride',
  async (_, job_status, driver, cars) => {
    AppState.currentState = 'active';
    const job = { ...delivery, job_status };
    const { api } = fakeBackend({
      [`GET /v1/jobs/${job.id}/live-map`]: { job_id: job.id, job_status, driver },
    });
    meetDriver({ id: 'now' }, { vehicle: { registration_number: 'WV 76 NY GP' } });
    await render(
      <>
        <CarOf api={api} job={job} />
        <KnownCar ride="now" />
      </>,
    );
    await act(async () => requestScreenRefresh());
    const plates = screen.getAllByText(/ GP$|^Plate unavailable$/).map(({ props }) => props.children);
    expect(plates).toEqual([...cars, 'WV 76 NY GP']);
  },
);
