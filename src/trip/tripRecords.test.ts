import { readJobDetail, readJobEnding } from './tripRecords';

const stop = { id: 's1', position: 1, lat: -26.1, lng: 28, address: 'Rosebank', stop_status: 'PENDING' };

test('an odd value costs its own field or its own stop, never the ride', () => {
  const { job, stops } = readJobDetail({
    ok: true,
    job: { id: 'j1', job_status: 'IN_PROGRESS', final_total_cents: '1200', pickup_lat: -26.2 },
    stops: [stop, { ...stop, lat: 'south' }, null],
  });
  expect(job).toMatchObject({ id: 'j1', pickup_lat: -26.2, final_total_cents: undefined });
  expect(stops).toEqual([stop]);
});

test('an answer without stops has none; one without a ride is refused', () => {
  expect(readJobDetail({ job: { id: 'j1', job_status: 'SEARCHING' } }).stops).toEqual([]);
  expect(() => readJobDetail({ ok: true })).toThrow('INVALID_SERVER_RESPONSE');
  expect(() => readJobEnding({ ok: true })).toThrow('INVALID_SERVER_RESPONSE');
});

test('nobody reads that the other one got out in fear', () => {
  const reasonOf = (reason_code: string) => readJobEnding({ ending: { reason_code } }).reason_code;
  expect(reasonOf('SAFETY_CONCERN')).toBeUndefined();
  expect(reasonOf('VEHICLE_ISSUE')).toBe('VEHICLE_ISSUE');
});
