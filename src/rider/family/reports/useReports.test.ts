import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { rider } from './sampleWallet';
import { useReports } from './useReports';

const familyId = 'c0000000-0000-4000-8000-000000000000';
const totals = { trip_count: 0, known_count: 0, unknown_count: 0, fare_cents: 0 };

test('a report that is read anew after the month’s last midnight stays with its month', async () => {
  AppState.currentState = 'active';
  let latest = '2027-03';
  const request = async (path: string) => ({
    ...{ ok: true, contract: 'VURO_FAMILY_RIDES_1', user_id: rider, family_id: familyId },
    ...{ family_label: 'Mokoena', role: 'MEMBER', scope: 'YOUR_TRIPS_ONLY' },
    ...{ month: /month=([\d-]+)/.exec(path)?.[1] ?? latest, service_timezone: 'Africa/Johannesburg' },
    ...{ server_time: `${latest}-01T10:00:00.000Z`, booking_enabled: true, billing_integrated: false },
    ...{ live_location_shared: false, payment_receipt: false, offset: 0, next_offset: null },
    ...{ ...totals, trips: [], members: [] },
  });
  const api = { epoch: 1, session: { user: { id: rider } }, request } as unknown as ApiClient;
  const nothing = () => undefined;
  const { result } = await renderHook(() =>
    useReports({
      ...{ api, familyId, entry: 'history', draft: undefined },
      ...{ onDraft: nothing, onBack: nothing, onActivity: nothing },
    }),
  );
  await act(async () => {});
  expect(result.current.report?.month).toBe('2027-03');
  latest = '2027-04';
  await act(async () => result.current.onRefresh());
  expect(result.current).toMatchObject({ report: { month: '2027-03' }, latest: '2027-04' });
});
