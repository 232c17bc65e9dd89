import { useState } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { serviceNow } from '../../../core/serviceTime';
import { space } from '../../../ui/base/tokens';
import { PickupButton } from '../../../ui/kits/pickupKit';
import { FamilyPaymentReview } from './FamilyPaymentReview';
import { type FamilyReviewEntry, familyReviewEntry } from './paymentEnquiry';
import type { FamilyWalletPaymentState } from './useWalletPayment';
import { WalletPaymentView } from './WalletPaymentView';

type Props = {
  api: ApiClient;
  value: FamilyWalletPaymentState;
  /** General help, where there is no record to ask about. */
  onHelp: () => void;
  /** The page that shows it is the one in use. */
  active?: boolean;
};

/** How a ride was paid from a family's wallet, with a way to ask about it. */
export function FamilyWalletPaymentBody({ api, value, onHelp, active = true }: Props) {
  const { data, state, updatedAt, refresh } = value;
  const [entry, setEntry] = useState<FamilyReviewEntry | null>(null);
  const [open, setOpen] = useState(false);

  function help() {
    const isFresh = state === 'ready' && serviceNow() - updatedAt <= 30_000;
    const next = isFresh && data ? familyReviewEntry(data) : null;
    if (!next) return onHelp();
    // Asked about the same payment again, the rider finds their words with the record that they were about.
    if (next.scope !== entry?.scope) setEntry(next);
    setOpen(true);
  }

  return (
    <View testID="family-wallet-payment" style={{ gap: space.l }}>
      <WalletPaymentView state={state} record={data} onRefresh={() => void refresh()} />
      <PickupButton title="Get help with this payment" onPress={() => active && help()} />
      {entry ? (
        <FamilyPaymentReview
          key={entry.scope}
          api={api}
          entry={entry}
          visible={open && active}
          onClose={() => setOpen(false)}
          onGeneralHelp={() => {
            setOpen(false);
            onHelp();
          }}
        />
      ) : null}
    </View>
  );
}
