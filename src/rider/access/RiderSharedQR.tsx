import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { SharedQRPicture } from './SharedQRPicture';
import type { SharedQR } from './sharedRequest';

type Props = {
  qr: SharedQR;
  recipient: string;
  /** For how many minutes more the code counts; 0 once it has expired. */
  minutes: number;
  error: string;
  onBack: () => void;
};

/** The code that the owner of a business profile scans to see the rider's request. */
export const RiderSharedQR = ({ qr, recipient, minutes, error, onBack }: Props) => (
  <WalletPage
    title="Request QR code"
    backLabel="Back to shared access"
    onBack={onBack}
    news={error}
    footer={<FundingButton title="Back to shared access" secondary onPress={onBack} />}
  >
    <Txt as="heading" header center>
      {minutes ? 'Show this code to the recipient' : 'This QR has expired'}
    </Txt>
    {recipient ? <Txt center>{recipient}</Txt> : null}
    <Notice mood="bad" text={error} />
    {minutes ? (
      <View accessible role="img" aria-label="Request QR code for the reviewed recipient" style={frame}>
        <SharedQRPicture modules={qr.modules} size={side} />
      </View>
    ) : (
      <View style={[frame, { minHeight: side, padding: space.l }]}>
        <Txt muted center>
          The code is no longer available. Check the request’s status before creating another.
        </Txt>
      </View>
    )}
    <Txt as="small" muted center live>
      {minutes
        ? `QR expires in about ${minutes} minute${minutes === 1 ? '' : 's'}`
        : 'QR expired · request status must be checked'}
    </Txt>
    <Notice
      icon="info"
      text="The owner must review and approve the request in Vuro. Scanning this code alone does not grant access."
    />
  </WalletPage>
);

/** Leaves room for the page's sides on the smallest phones. */
const side = 272;
const frame = {
  alignSelf: 'center',
  width: side + 2,
  justifyContent: 'center',
  overflow: 'hidden',
  borderRadius: 14,
  borderWidth: 1,
  borderColor: walletColours.line,
  backgroundColor: shared.white,
} as const;
