import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { RiderTripHelp } from '../../support/RiderTripHelp';
import { FamilyFrame } from '../FamilyFrame';
import { useRecord } from '../useRecord';
import { BillView } from './BillView';
import { FamilyWalletPaymentBody } from './FamilyWalletPayment';
import { readFamilyBill } from './familyBill';
import { useFamilyWalletPayment } from './useWalletPayment';

type Props = {
  api: ApiClient;
  familyId: string;
  jobId: string;
  onBack: () => void;
  onActivity: () => void;
};

/** How a traveller's own ride was paid: from the family's wallet, or in another way. */
export function RiderFamilyBill({ api, familyId, jobId, onBack, onActivity }: Props) {
  const wallet = useFamilyWalletPayment(api, jobId, { familyId });
  const [help, setHelp] = useState(false);
  const isOther = wallet.state === 'ready' && wallet.data?.payment === null;
  return (
    <>
      <FamilyFrame
        testID="family-billing"
        title="Your trip payment details"
        backLabel="Back to Family trip summary"
        onBack={onBack}
        footer={<FundingButton title="Open my Activity and support" onPress={onActivity} />}
      >
        {isOther ? (
          <Bill api={api} familyId={familyId} jobId={jobId} />
        ) : (
          <FamilyWalletPaymentBody api={api} value={wallet} onHelp={() => setHelp(true)} />
        )}
      </FamilyFrame>
      <RiderTripHelp api={api} visible={help} onClose={() => setHelp(false)} />
    </>
  );
}

function Bill({ api, familyId, jobId }: Pick<Props, 'api' | 'familyId' | 'jobId'>) {
  const owner = api.session?.user.id ?? '';
  const bill = useRecord(`${owner} ${familyId} ${jobId}`, () => readFamilyBill(api, owner, familyId, jobId));
  return <BillView state={bill.state} bill={bill.data} jobId={jobId} onRefresh={() => void bill.refresh()} />;
}
