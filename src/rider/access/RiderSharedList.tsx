import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { Empty } from '../../ui/Empty';
import { Icon } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { StateNote } from '../../ui/kits/walletKit';
import { notRefreshed } from './accessStanding';
import { SharedAccessCard } from './SharedAccessCard';
import type { SharedSnapshot } from './sharedAccess';

type Props = {
  snapshot: SharedSnapshot | null;
  state: ReadState;
  /** Whether the list may be relied on; `now` is the service's time. */
  fresh: boolean;
  now: number;
  error: string;
  /** A change is saved and not yet settled. */
  pendingOperation: boolean;
  onBack: () => void;
  onRequest: () => void;
  onRefresh: () => void;
  onOpen: (id: string) => void;
  onCancel: (id: string) => void;
  onPending: () => void;
};

/** The business profiles with which the rider books for others, and the requests for more. */
export const RiderSharedList = ({
  snapshot,
  state,
  fresh,
  now,
  error,
  pendingOperation,
  ...props
}: Props) => (
  <WalletPage
    title="Shared with you"
    onBack={props.onBack}
    news={error}
    footer={
      <FundingButton
        title="Request access"
        secondary={state === 'unavailable' || snapshot?.records.some(({ state }) => state === 'APPROVED')}
        icon={(ink) => <Icon name="plus" size={20} color={ink} />}
        onPress={props.onRequest}
      />
    }
  >
    <Txt as="heading" header>
      Manage Business Rides for Others
    </Txt>
    <Txt muted>Access is granted by the profile owner.</Txt>
    <Notice mood="bad" text={error} />
    {state === 'ready' ? null : <StateNote loading={state === 'loading'} text={stateNotes[state]} />}
    {pendingOperation ? (
      <>
        <Notice
          icon="info"
          text="A request change is not yet acknowledged. Check its status before submitting another."
        />
        <FundingButton title="Check saved request" secondary onPress={props.onPending} />
      </>
    ) : null}
    {state === 'ready' && snapshot?.records.length === 0 ? (
      <Empty
        icon="users"
        title="No shared profiles yet"
        text="Request access to manage business rides for someone else. The owner must approve first."
      />
    ) : null}
    {snapshot?.records.map((record) => (
      <SharedAccessCard
        key={record.id}
        record={record}
        fresh={fresh}
        now={now}
        canCancel={fresh && !pendingOperation}
        onOpen={() => props.onOpen(record.id)}
        onCancel={() => props.onCancel(record.id)}
        onRefresh={props.onRefresh}
      />
    ))}
    {state === 'error' || (state === 'ready' && !fresh) ? (
      <FundingButton title="Refresh shared access" secondary onPress={props.onRefresh} />
    ) : null}
    <Txt as="small" muted center>
      Owners can revoke access at any time in Vuro settings.
    </Txt>
  </WalletPage>
);

const stateNotes = {
  loading: 'Loading shared profiles…',
  error: notRefreshed,
  unavailable: 'Shared access is not available yet. No request can be sent.',
};
