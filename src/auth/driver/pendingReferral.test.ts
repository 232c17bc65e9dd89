import type { ApiClient } from '../../core/apiClient';
import { attachPendingReferral, keepReferral } from './pendingReferral';

test('a referral code is sent at every opening until the backend has taken it', async () => {
  const request = jest.fn().mockRejectedValueOnce(new Error('no line')).mockResolvedValueOnce({ ok: true });
  const open = () => attachPendingReferral({ request } as unknown as ApiClient).catch(() => undefined);
  await keepReferral('SIPHO12', 'themba@example.com');
  for (let openings = 0; openings < 3; openings++) await open();
  const attach = ['/v1/driver/experience/referrals/attach', 'POST', { code: 'SIPHO12' }];
  expect(request.mock.calls).toEqual([attach, attach]);
});
