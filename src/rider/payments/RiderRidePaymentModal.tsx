import { useState } from 'react';
import * as v from 'valibot';
import { usePolling } from '../../core/usePolling';
import { Layer } from '../../ui/layers/Layer';
import { useSavedCards } from '../cards/useSavedCards';
import { RidePaymentPage } from './RidePaymentPage';
import { RidePaymentPages } from './RidePaymentPages';
import { type RidePaymentProps, useFirstCard } from './RiderRidePayment';

type Props = RidePaymentProps & {
  visible: boolean;
  onClose: () => void;
  /** The time of day at which the ride would end. */
  estimatedDropoff?: string | null;
};

const walletSchema = v.looseObject({
  wallet: v.looseObject({ balance_cents: v.pipe(v.number(), v.safeInteger()) }),
});

/** The planner's page "Payment": the wallet's balance, and the same choice as on the review. */
export function RiderRidePaymentModal({ visible, onClose, ...props }: Props) {
  const { api, owner } = props;
  const [page, setPage] = useState<'cards' | 'add' | null>(null);
  const [help, setHelp] = useState<number | null>(null);
  const saved = useSavedCards(api, visible ? owner : null);
  useFirstCard(saved, props.onFirstCard);
  const wallet = usePolling(
    async () => {
      if (!visible) return undefined;
      const answer = v.safeParse(walletSchema, await api.request('/v1/rider/wallet?limit=5'));
      return answer.success ? answer.output.wallet.balance_cents : undefined;
    },
    JSON.stringify([owner, visible]),
    30_000,
  );
  return (
    <Layer open={visible} label="Payment" onClose={onClose}>
      <RidePaymentPage
        {...props}
        saved={saved}
        balance={wallet.data}
        help={help}
        onHelp={setHelp}
        onOpen={setPage}
        onClose={onClose}
      />
      <RidePaymentPages
        api={api}
        owner={owner}
        page={visible ? page : null}
        onClose={() => setPage(null)}
        onChanged={saved.refresh}
      />
    </Layer>
  );
}
