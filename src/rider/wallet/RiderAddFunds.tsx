import { useState } from 'react';
import type { CommandStore } from '../../core/sending/command';
import { type Information, InfoSheet } from '../../ui/kits/WalletSheet';
import { Layer } from '../../ui/layers/Layer';
import type { CardManagementPort, CardRemovalCommand } from '../cards/savedCards';
import type { AutoRefillPort, AutoRefillStore } from './autoRefillStore';
import { FundingReview } from './FundingReview';
import { FundingStatus } from './FundingStatus';
import { RiderAddFundsForm } from './RiderAddFundsForm';
import { RiderCardManagement } from './RiderCardManagement';
import { type AddFundsProps, useAddFunds } from './useAddFunds';

type Props = AddFundsProps & {
  cardManagementPort?: CardManagementPort;
  cardManagementStore?: CommandStore<CardRemovalCommand>;
  autoRefillPort?: AutoRefillPort;
  autoRefillStore?: AutoRefillStore;
};

/** Adds money to the wallet from a saved card. Stays mounted while it is hidden, for answers that are still to come. */
export function RiderAddFunds(props: Props) {
  const flow = useAddFunds(props);
  const [managing, setManaging] = useState(false);
  const [info, setInfo] = useState<Information | null>(null);
  const { owner, visible, onClose } = props;
  return (
    <>
      <Layer open={visible} label="Add funds" onClose={flow.pending ? onClose : flow.onBack}>
        {flow.pending ? (
          <FundingStatus
            request={flow.pending}
            result={flow.result}
            checking={flow.busy}
            processing={flow.sending}
            connected={flow.connected}
            error={flow.error}
            onCheck={flow.onCheck}
            onBack={onClose}
            onDone={flow.onFinish}
            onNew={flow.onFinish}
          />
        ) : flow.reviewed ? (
          <FundingReview
            {...flow.reviewed}
            busy={flow.sending}
            canConfirm={flow.canConfirm}
            error={flow.error}
            onConfirm={() => void flow.onConfirm()}
            onBack={flow.onBack}
          />
        ) : (
          <RiderAddFundsForm
            {...flow}
            error={flow.formError}
            canSubmit={flow.canConfirm}
            onSubmit={flow.onReview}
            onManage={() => setManaging(true)}
            onAdd={() => setInfo(cardSetup)}
            onTerms={() =>
              setInfo({ title: 'Wallet funding terms', text: flow.setup.terms?.text || noTerms })
            }
          />
        )}
      </Layer>
      <RiderCardManagement
        owner={owner}
        visible={visible && managing}
        port={props.cardManagementPort}
        store={props.cardManagementStore}
        autoRefillPort={props.autoRefillPort}
        autoRefillStore={props.autoRefillStore}
        onClose={() => setManaging(false)}
        onRemoved={flow.onRemoved}
      />
      <InfoSheet info={visible ? info : null} backLabel="Back to Add funds" onClose={() => setInfo(null)} />
    </>
  );
}

const cardSetup: Information = {
  title: 'Add debit/credit card',
  text: 'Secure card setup is not available yet. Your amount is kept so you can return to it.',
};
const noTerms =
  'Wallet funding terms are not published yet. Funding remains unavailable until the terms and payment service are ready.';
