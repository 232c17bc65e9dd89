import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { Ticked } from '../profiles/factsKit';
import { sharedPermissionLabels } from './sharedPermissions';
import type { SharedResolution } from './sharedRequest';

type Props = {
  resolution: SharedResolution;
  /** The rider shows the request as a code for the owner to scan; nothing is sent to the owner. */
  qr: boolean;
  canSend: boolean;
  busy: boolean;
  error: string;
  onBack: () => void;
  onSend: () => void;
};

/** The last look at a request before it is sent. */
export const RiderSharedReview = ({ resolution, qr, canSend, busy, error, onBack, onSend }: Props) => (
  <WalletPage
    title="Review request"
    backLabel="Back to request access"
    onBack={onBack}
    news={error}
    footer={
      <FundingButton
        title={busy ? 'Saving request…' : qr ? 'Generate request QR' : 'Submit request'}
        busy={busy}
        disabled={!canSend && !busy}
        final
        onPress={onSend}
      />
    }
  >
    <Txt as="heading" header>
      Check the recipient and access
    </Txt>
    <Notice mood="bad" text={error} />
    <Box border={walletColours.line} gap={4}>
      <Txt as="small" muted>
        Intended recipient
      </Txt>
      <Txt as="value">{resolution.recipientLabel}</Txt>
      <Txt as="small" muted>
        {qr ? 'Generate a request QR for this recipient' : 'Request the owner’s approval'}
      </Txt>
    </Box>
    <Box border={walletColours.line}>
      <Txt as="small" muted>
        Requested permissions
      </Txt>
      <Ticked texts={resolution.permissions.map((code) => sharedPermissionLabels[code])} />
    </Box>
    <Notice
      icon="info"
      text="The owner must approve this request. Submitting it or scanning its QR code does not grant booking, tracking or payment access."
    />
    <Txt as="small" muted>
      Only authorised business trips are shared. The owner’s unrelated personal trips and account history stay
      private.
    </Txt>
  </WalletPage>
);
