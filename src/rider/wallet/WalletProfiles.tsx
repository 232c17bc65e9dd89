import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { StateNote, WalletPart, WalletRow } from '../../ui/kits/walletKit';
import type { OnWalletAction } from './walletHome';

type Props = {
  /** The name of the business that pays, if one does. */
  business: string;
  state: ReadState;
  known: boolean;
  onAction: OnWalletAction;
};

export function WalletProfiles({ business, state, known, onAction }: Props) {
  const settled = state !== 'loading';
  return (
    <WalletPart title="Ride profiles">
      {settled ? null : <StateNote loading text="Checking your selected profile…" />}
      {state === 'error' ? (
        <StateNote
          text={
            known
              ? 'Couldn’t refresh your ride profile. Your last confirmed choice is kept.'
              : 'Selected ride profile is unavailable. Open Business to retry.'
          }
        />
      ) : null}
      <MenuGroup>
        <WalletRow
          title="Personal"
          icon="user"
          selected={known && settled && !business}
          onPress={() => onAction('personal')}
        />
        <WalletRow
          title="Business"
          subtitle={business || 'Select an existing business profile'}
          icon="work"
          selected={settled && Boolean(business)}
          onPress={() => onAction('business')}
        />
        <WalletRow title="Add business profile" icon="plus" blue onPress={() => onAction('add-business')} />
        <WalletRow
          title="Shared with you"
          subtitle="Manage business rides for others"
          icon="users"
          last
          onPress={() => onAction('shared')}
        />
      </MenuGroup>
      {business ? (
        <Notice
          icon="info"
          text={`New ride profile: ${business}. Your personal balance, cards and past receipts remain separate.`}
        />
      ) : null}
    </WalletPart>
  );
}
