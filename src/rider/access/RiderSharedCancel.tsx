import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import type { SharedAccess } from './sharedAccess';

type Props = {
  record: SharedAccess | undefined;
  canCancel: boolean;
  error: string;
  onBack: () => void;
  onConfirm: () => void;
};

export const RiderSharedCancel = ({ record, canCancel, error, onBack, onConfirm }: Props) => (
  <WalletPage
    title="Cancel request?"
    backLabel="Keep request"
    onBack={onBack}
    news={error}
    footer={
      <>
        <FundingButton
          title="Cancel request"
          label="Confirm cancel request"
          danger
          disabled={!canCancel}
          final
          onPress={onConfirm}
        />
        <FundingButton title="Keep request" secondary onPress={onBack} />
      </>
    }
  >
    <Txt>{`Cancel the access request to ${record?.recipientLabel ?? 'this recipient'}?`}</Txt>
    <Notice mood="bad" text={error} />
    <Notice
      icon="info"
      text="This cancels a pending access request. It does not cancel a ride or revoke an already approved profile."
    />
    {record?.state === 'PENDING' ? null : (
      <Notice
        mood="warn"
        icon="alert"
        text="The request status changed. Refresh shared access before continuing."
      />
    )}
  </WalletPage>
);
