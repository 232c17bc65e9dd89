import { useWindowDimensions, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletCardPicture, WalletRow, walletColours } from '../../ui/kits/walletKit';
import { Pill } from '../../ui/Pill';
import { accessLabel, noAccessNow } from './accessStanding';
import { type ApprovedAccess, accessCurrent, type SharedAccess } from './sharedAccess';
import { sharedSummary } from './sharedPermissions';

type Props = {
  record: SharedAccess;
  fresh: boolean;
  now: number;
  /** Whether a request that waits for its owner can be cancelled now. */
  canCancel: boolean;
  onOpen: () => void;
  onCancel: () => void;
  onRefresh: () => void;
};

/** One request of the rider's, and what became of it. */
export function SharedAccessCard({ record, fresh, now, ...props }: Props) {
  const current = accessCurrent(record, fresh, now) ? record : null;
  const name = current?.ownerLabel ?? record.recipientLabel;
  const { width, fontScale } = useWindowDimensions();
  return (
    <Box border={walletColours.line}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.m }}>
        <Initial name={name} />
        {/* Beside a long name there is no room for the badge: it goes below. */}
        <View
          style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.xs }}
        >
          <View style={{ flexGrow: 1, flexShrink: 1 }}>
            <Txt style={{ fontWeight: current ? '700' : '500' }}>{name}</Txt>
            <Txt as="small" muted>
              Business profile
            </Txt>
          </View>
          <View style={{ width: width / fontScale < 375 ? '100%' : undefined }}>
            <Pill
              mood={current ? 'good' : record.state === 'PENDING' ? 'warn' : 'info'}
              quiet={!current && record.state !== 'PENDING'}
              text={accessLabel(record, fresh, now)}
            />
          </View>
        </View>
      </View>
      {current ? (
        <Current access={current} onOpen={props.onOpen} />
      ) : (
        <>
          <Txt as="small" muted>
            {noAccessNow(record, now)}
          </Txt>
          <View style={{ marginBottom: -space.m, borderTopWidth: 1, borderTopColor: walletColours.line }}>
            <Way state={record.state} {...props} />
          </View>
        </>
      )}
    </Box>
  );
}

const Initial = ({ name }: { name: string }) => (
  <View
    aria-hidden
    style={{
      width: 44,
      height: 44,
      borderRadius: 22,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: walletColours.soft,
    }}
  >
    <Txt as="heading" grow={1} color={walletColours.blue}>
      {[...name.trim()][0]?.toUpperCase()}
    </Txt>
  </View>
);

function Current({ access, onOpen }: { access: ApprovedAccess; onOpen: () => void }) {
  const { granted, traveller, payment } = access;
  const person = traveller.trim().split(' ')[0];
  const books = granted.includes('BOOK_NOW') || granted.includes('SCHEDULE');
  return (
    <>
      {payment ? (
        <SharedCard {...payment} />
      ) : (
        <Txt as="small" muted>
          Authorised business payment details are unavailable.
        </Txt>
      )}
      <Txt as="small">{sharedSummary(granted) || 'No trip actions granted'}</Txt>
      <FundingButton title={`${books ? 'Book' : 'View access'} for ${person}`} onPress={onOpen} />
    </>
  );
}

/** The card that pays, which only its owner can change. */
export const SharedCard = ({ brand, last4 }: NonNullable<ApprovedAccess['payment']>) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
    <WalletCardPicture brand={brand} />
    <Txt as="small" style={{ flexShrink: 1 }}>{`•••• ${last4} · Read only`}</Txt>
  </View>
);

type WayProps = Pick<Props, 'canCancel' | 'onOpen' | 'onCancel' | 'onRefresh'> & Pick<SharedAccess, 'state'>;
function Way({ state, canCancel, onOpen, onCancel, onRefresh }: WayProps) {
  if (state === 'PENDING')
    return <WalletRow title="Cancel request" blue last disabled={!canCancel} onPress={onCancel} />;
  if (state === 'APPROVED') return <WalletRow title="Refresh access" blue last onPress={onRefresh} />;
  return <WalletRow title="View request status" blue last onPress={onOpen} />;
}
