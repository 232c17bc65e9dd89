import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { readFaresDue } from './faresDue';

test('a difference stands until it is paid, also while it can’t be read, and a settled ride is asked once', async () => {
  const settlements: Record<string, object> = {
    due: { status: 'ADJUSTMENT_REQUIRED', adjustment_due_cents: 1250 },
    balanced: { status: 'BALANCED' },
  };
  let asked: string[] = [];
  let broken = false;
  const request = async (path: string) => {
    const id = path.split('/').at(-2) ?? '';
    asked.push(id);
    if (broken) throw new Error('offline');
    return { ok: true, environment: 'live', settlement: settlements[id] };
  };
  const records = new Map();
  const read = async () => {
    asked = [];
    const rides = [{ id: 'due' }, { id: 'balanced' }] as Job[];
    const due = await readFaresDue({ request } as unknown as ApiClient, rides, records);
    return [due.map(({ job, cents }) => [job.id, cents]), asked];
  };
  expect(await read()).toEqual([[['due', 1250]], ['due', 'balanced']]);
  broken = true;
  expect(await read()).toEqual([[['due', 1250]], ['due']]);
  broken = false;
  settlements.due = { status: 'ADJUSTMENT_PAID', adjustment_due_cents: 0, adjustment_paid_cents: 1250 };
  expect(await read()).toEqual([[], ['due']]);
  expect(await read()).toEqual([[], []]);
});
