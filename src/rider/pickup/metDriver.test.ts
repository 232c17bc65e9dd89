import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { meetDriver } from './metDriver';

test('the plate of a ride’s car stays saved when a courier comes', async () => {
  const wrongCar = { job: 'ride', ride: 'ride', driver: { vehicle: { registration_number: 'GM 84 ZR GP' } } };
  await writeLocalValue('vuro.rider.met', JSON.stringify(wrongCar));
  meetDriver({ id: 'parcel' }, { vehicle: { registration_number: 'RF 70 PL GP' } });
  await new Promise(setImmediate);
  expect(await readLocalValue('vuro.rider.met')).toMatch(/RF 70 PL GP.*GM 84 ZR GP/);
});
