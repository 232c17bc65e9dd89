import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { useClockValue } from '../../../core/useClock';
import { useRecord } from '../useRecord';
import { outcomeOf, readFamilyWalletPayment, type WalletPayment } from './walletRecord';

type Options = {
  familyId?: string;
  enabled?: boolean;
  /** Another value is another state of the ride, for which the record is read anew. */
  of?: string;
  /** The ride says that a Family wallet pays for it: a record that knows nothing of it is a fault. */
  expected?: boolean;
};

/** How a ride was paid from a family's wallet. */
export function useFamilyWalletPayment(api: ApiClient, jobId: string, options: Options = {}) {
  const { familyId, enabled, of, expected } = options;
  const user = api.session?.user.id ?? '';
  return useRecord(
    JSON.stringify([user, jobId, familyId, of]),
    async () => {
      const record = await readFamilyWalletPayment(api, user, jobId, familyId);
      if (expected && !record.payment) throw new ApiError('FAMILY_PAYMENT_METHOD_MISMATCH');
      return record;
    },
    { enabled: enabled !== false && user !== '' },
  );
}
export type FamilyWalletPaymentState = ReturnType<typeof useFamilyWalletPayment>;

/** What is over for good stays so, however long ago it was read. */
const isLasting = ({ status, no_driver_final }: WalletPayment) =>
  outcomeOf(status) !== undefined || no_driver_final === true;

/** The payment while its record can be relied on. */
export function useFreshPayment({ data, state, updatedAt }: FamilyWalletPaymentState) {
  const payment = state === 'ready' ? (data?.payment ?? null) : null;
  const holds = useClockValue((now) => payment !== null && (isLasting(payment) || now - updatedAt <= 30_000));
  return holds ? payment : null;
}
