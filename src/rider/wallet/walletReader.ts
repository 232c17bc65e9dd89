import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { readPaystackBilling } from '../cards/savedCardsClient';
import type { WalletReader } from './walletSnapshot';

const walletSchema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_RIDER_WALLET_READ_1'),
  read_only: v.literal(true),
  wallet: v.looseObject({
    wallet_type: v.literal('RIDER'),
    currency: v.literal('ZAR'),
    balance_cents: v.pipe(v.number(), v.safeInteger()),
    owner_user_id: v.unknown(),
  }),
  recent_ledger: v.array(v.unknown()),
});
export type RiderWalletRecord = v.InferOutput<typeof walletSchema>;

/** The rider's balance and latest movements. */
export const readRiderWallet = async (api: Pick<ApiClient, 'request'>): Promise<RiderWalletRecord> =>
  readAnswer(
    walletSchema,
    await api.request('/v1/rider/wallet?limit=100&offset=0'),
    () => new Error('Rider wallet is unavailable'),
  );

/** Reads what the service has of the wallet. A part that fails leaves the others as they are. */
export function createRiderWalletReader(api: Pick<ApiClient, 'request'>, owner: string): WalletReader {
  return async () => {
    const [wallet, billing] = await Promise.allSettled([readRiderWallet(api), readPaystackBilling(api)]);
    const own =
      wallet.status === 'fulfilled' && wallet.value.wallet.owner_user_id === owner ? wallet.value : null;
    return {
      balance: own
        ? { state: 'ready', data: { currency: 'ZAR', balanceCents: own.wallet.balance_cents } }
        : { state: 'error' },
      month: { state: 'unavailable' },
      cards:
        billing.status === 'fulfilled' ? { state: 'ready', data: billing.value.cards } : { state: 'error' },
      autoRefill: { state: 'unavailable' },
      recent: own ? { state: 'ready', data: own.recent_ledger } : { state: 'error' },
    };
  };
}
