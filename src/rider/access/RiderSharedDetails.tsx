import { rideTierLabel } from '../../trip/rideCatalogue';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { Fact, Ticked } from '../profiles/factsKit';
import { accessLabel, noAccessWarning } from './accessStanding';
import { SharedCard } from './SharedAccessCard';
import { type ApprovedAccess, accessCurrent, type SharedAccess } from './sharedAccess';
import { type SharedPermission, sharedPermissionLabels } from './sharedPermissions';

type Props = {
  /** Undefined once the service no longer lists it. */
  record: SharedAccess | undefined;
  fresh: boolean;
  now: number;
  onBack: () => void;
  onRefresh: () => void;
  onAction: (permission: SharedPermission) => void;
};

/** What one access allows, or why it allows nothing. */
export const RiderSharedDetails = ({ record, fresh, now, onBack, onRefresh, onAction }: Props) => (
  <WalletPage
    title="Shared profile"
    backLabel="Back to shared access"
    onBack={onBack}
    footer={<FundingButton title="Refresh access" secondary onPress={onRefresh} />}
  >
    {!record ? (
      <Notice
        mood="warn"
        icon="alert"
        text="This shared profile is no longer available. Refresh shared access."
      />
    ) : accessCurrent(record, fresh, now) ? (
      <Current access={record} onAction={onAction} />
    ) : (
      <>
        <Txt as="heading" header>
          {accessLabel(record, fresh, now)}
        </Txt>
        <Txt>{record.recipientLabel}</Txt>
        <Notice mood="warn" icon="alert" text={noAccessWarning(record, now)} />
      </>
    )}
  </WalletPage>
);

const Current = ({ access, onAction }: { access: ApprovedAccess; onAction: Props['onAction'] }) => (
  <>
    <Txt as="heading" header>{`Rides for ${access.traveller}`}</Txt>
    <Box border={walletColours.line}>
      <Fact name="Travelling" value={access.traveller} />
      <Fact name="Paying business profile" value={access.payingProfile} />
      {access.payment ? <SharedCard {...access.payment} /> : null}
    </Box>
    <Box border={walletColours.line}>
      <Txt as="small" muted>
        Granted permissions
      </Txt>
      <Ticked texts={access.granted.map((code) => sharedPermissionLabels[code])} />
      {access.granted.includes('CATEGORIES') ? (
        <Txt as="small">
          {`Permitted categories: ${access.categories.map(rideTierLabel).join(' · ') || 'No current categories available'}`}
        </Txt>
      ) : null}
    </Box>
    <Notice
      icon="info"
      text="Shared booking and trip services are not connected yet. This page cannot request a ride, send a message or charge a payment method."
    />
    {access.granted.map((code) => (
      <FundingButton
        key={code}
        title={sharedPermissionLabels[code]}
        secondary
        onPress={() => onAction(code)}
      />
    ))}
  </>
);
