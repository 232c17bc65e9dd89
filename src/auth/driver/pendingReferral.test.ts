import type { ApiClient } from '../../core/apiClient';
import { attachPendingReferral, forgetOthersReferral, keepReferral } from './pendingReferral';

test('a referral code is sent at every opening until the backend has taken it', async () => {
  const request = jest.fn().mockRejectedValueOnce(new Error('no line')).mockResolvedValueOnce({ ok: true });
  const open = () => attachPendingReferral({ request } as unknown as ApiClient).catch(() => undefined);
  await keepReferral('SIPHO12', 'themba@example.com');
  for (let openings = 0; openings < 3; openings++) await open();
  const attach = ['/v1/driver/experience/referrals/attach', 'POST', { code: 'SIPHO12' }];
  expect(request.mock.calls).toEqual([attach, attach]);
});

test.each([
  [1, 'its own driver', () => forgetOthersReferral(' Themba@Example.com')],
  [0, 'another driver who signs in', () => forgetOthersReferral('sipho@example.com')],
  [0, 'another driver who registers without one', () => keepReferral('', 'sipho@example.com')],
])('a referral code is attached %d times for %s', async (sent, _, enter) => {
  const request = jest.fn(async () => ({ ok: true }));
  await keepReferral('SIPHO12', 'themba@example.com');
  await enter();
  await attachPendingReferral({ request } as unknown as ApiClient);
  expect(request).toHaveBeenCalledTimes(sent);
});
