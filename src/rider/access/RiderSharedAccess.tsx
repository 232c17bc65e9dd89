import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { Layer } from '../../ui/layers/Layer';
import { hideKeyboard } from '../../ui/page/keyboard';
import { notRefreshed } from './accessStanding';
import { RiderSharedCancel } from './RiderSharedCancel';
import { RiderSharedDetails } from './RiderSharedDetails';
import { RiderSharedList } from './RiderSharedList';
import { RiderSharedOperation } from './RiderSharedOperation';
import { RiderSharedQR } from './RiderSharedQR';
import { RiderSharedRequestForm } from './RiderSharedRequestForm';
import { RiderSharedReview } from './RiderSharedReview';
import { RiderSharedScanner } from './RiderSharedScanner';
import { type SharedPermission, sharedPermissionLabels } from './sharedPermissions';
import { type SharedAccessHost, useSharedAccess } from './useSharedAccess';

/** Business rides that the rider manages for others. Stays mounted while it is hidden, for answers still to come. */
export function RiderSharedAccess(props: SharedAccessHost) {
  const { onBack, ...access } = useSharedAccess(props);
  // With the keyboard open, the first press only closes that.
  const back = () => void (hideKeyboard() || onBack());
  return (
    <Layer open={props.visible} label="Manage Business Rides for Others" onClose={back}>
      <Page {...access} onBack={back} />
    </Layer>
  );
}

function Page(access: ReturnType<typeof useSharedAccess>) {
  const { page, review, result } = access;
  if (page === 'list') return <RiderSharedList {...access} pendingOperation={access.pending !== null} />;
  if (page === 'form')
    return (
      <RiderSharedRequestForm
        {...access}
        qrRecipient={access.invitedBy}
        error={access.error || (access.state === 'error' ? notRefreshed : '')}
        onReview={() => {
          hideKeyboard();
          access.onReview();
        }}
        onGenerate={() => {
          hideKeyboard();
          access.onGenerate();
        }}
      />
    );
  if (page === 'review' && review) {
    const expired = 'This recipient review expired. Go back and check the recipient again.';
    return <RiderSharedReview {...access} {...review} error={access.error || (access.live ? '' : expired)} />;
  }
  if (page === 'scan') return <RiderSharedScanner {...access} enabled={access.canScan} />;
  if (page === 'details') return <RiderSharedDetails {...access} record={access.selected} />;
  if (page === 'cancel')
    return <RiderSharedCancel {...access} record={access.selected} onConfirm={access.onConfirmCancel} />;
  if (page === 'qr' && result?.qr)
    return (
      <RiderSharedQR
        {...access}
        qr={result.qr}
        recipient={result.record?.recipientLabel ?? ''}
        minutes={access.codeMinutes}
      />
    );
  if (page === 'info') return <NotYet permission={access.info} onBack={access.onBack} />;
  return <RiderSharedOperation {...access} qr={access.pending?.kind === 'QR'} />;
}

const NotYet = ({ permission, onBack }: { permission: SharedPermission; onBack: () => void }) => (
  <WalletPage
    title="Shared trip access"
    backLabel="Back to shared profile"
    onBack={onBack}
    footer={<FundingButton title="Back to shared profile" secondary onPress={onBack} />}
  >
    <Txt as="heading" header>
      {sharedPermissionLabels[permission]}
    </Txt>
    <Notice
      icon="info"
      text="This shared-trip service is not available yet. No ride, message, notification or payment has been created. Only trips authorised for this profile can be accessed when the service is connected."
    />
  </WalletPage>
);
