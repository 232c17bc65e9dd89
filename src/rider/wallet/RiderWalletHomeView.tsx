import type { ReactNode } from 'react';
import { RefreshControl } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { NoteRow, WalletPart, WalletRow, walletColours } from '../../ui/kits/walletKit';
import { Scroll } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { CardLink, cash } from '../cards/CardChoice';
import type { WalletCard } from '../cards/savedCards';
import type { RideProfile } from '../profiles/rideProfile';
import { WalletProfiles } from './WalletProfiles';
import { type MonthProps, WalletBalance, WalletLedger, WalletMonthCard } from './walletFigures';
import { type OnWalletAction, readableWallet } from './walletHome';
import type { WalletSnapshot } from './walletSnapshot';

export type WalletHomeProps = MonthProps & {
  snapshot: WalletSnapshot;
  refreshing: boolean;
  /** The rider pulled the page down, and waits for it. */
  pulled: boolean;
  canRefresh: boolean;
  /** Money can be added. */
  canFund: boolean;
  notice?: ReactNode;
  /** Who pays for new rides. */
  rideProfile?: Pick<RideProfile, 'kind' | 'name'>;
  profileState: ReadState;
  profileSelectionKnown?: boolean;
  onAction: OnWalletAction;
  onRetry: () => void;
  onPull: () => void;
  onActivity: () => void;
};

/** The rider's money: what there is, where it came from and went, and how rides are paid. */
export function RiderWalletHomeView(props: WalletHomeProps) {
  const { snapshot, month, refreshing, profileSelectionKnown = true, onAction, onRetry, onActivity } = props;
  const wallet = readableWallet(snapshot, month);
  const business =
    profileSelectionKnown && props.rideProfile?.kind === 'BUSINESS' ? props.rideProfile.name : '';
  const receipts = business ? 'View personal trip receipts' : 'View trip receipts';
  return (
    <ToneProvider value={tones.menu}>
      <Scroll
        style={{ flex: 1, backgroundColor: shared.white }}
        contentContainerStyle={{ padding: space.l, paddingBottom: space.xxl, gap: space.l }}
        refreshControl={
          props.canRefresh ? (
            <RefreshControl
              refreshing={props.pulled}
              onRefresh={props.onPull}
              tintColor={walletColours.blue}
            />
          ) : undefined
        }
      >
        <Txt as="title" header>
          Wallet
        </Txt>
        {business ? (
          <Txt
            muted
          >{`Personal wallet and payment methods\nRide profile: ${business} · Travelling: You`}</Txt>
        ) : null}
        {wallet.failed ? (
          <Notice mood="bad" text="We couldn’t refresh your wallet. Any loaded information is kept.">
            <TextLink
              title={refreshing ? 'Retrying…' : 'Retry'}
              label="Retry wallet"
              color={shared.bad.ink}
              disabled={refreshing}
              onPress={onRetry}
            />
          </Notice>
        ) : null}
        <WalletBalance
          cents={wallet.balanceCents}
          state={snapshot.balance.state}
          refill={wallet.refill}
          canFund={props.canFund}
          onAction={onAction}
        />
        <WalletMonthCard {...props} summary={wallet.month} state={wallet.monthState} />
        <WalletLedger {...snapshot.recent} />
        <PaymentMethods cards={wallet.cards} state={snapshot.cards.state} onAction={onAction} />
        <WalletProfiles
          business={business}
          state={props.profileState}
          known={profileSelectionKnown}
          onAction={onAction}
        />
        <Txt as="small" muted>
          Wallet activity only. Cash and direct card rides are excluded.
        </Txt>
        {wallet.incomplete ? (
          <Notice
            icon="info"
            text="Your balance, recent wallet activity and saved cards are connected. Top-ups, monthly summaries and automatic refills are not enabled yet."
          />
        ) : null}
        {props.notice}
        <WalletRow title={receipts} label={`${receipts} in Activity`} last onPress={onActivity} blue />
      </Scroll>
    </ToneProvider>
  );
}

type MethodsProps = Pick<WalletHomeProps, 'onAction'> & {
  cards: readonly WalletCard[] | null;
  state: WalletSnapshot['cards']['state'];
};
function PaymentMethods({ cards, state, onAction }: MethodsProps) {
  return (
    <WalletPart
      title="Payment methods"
      action={
        <IconButton
          label="Manage saved cards"
          icon="trash"
          color={walletColours.muted}
          onPress={() => onAction('cards')}
        />
      }
    >
      <MenuGroup>
        {cards?.map((card) => (
          <CardLink key={card.id} card={card} onPress={() => onAction('card', card)} />
        ))}
        {cards ? null : (
          <NoteRow
            loading={state === 'loading'}
            text={cardNotes[state] ?? 'Saved cards are not available yet.'}
          />
        )}
        {cards?.length === 0 ? <NoteRow text="No saved cards yet." /> : null}
        <CardLink card={cash} onPress={() => onAction('cash')} />
        <WalletRow title="Add debit/credit card" icon="plus" blue last onPress={() => onAction('add-card')} />
      </MenuGroup>
    </WalletPart>
  );
}

const cardNotes: Readonly<Record<string, string>> = {
  loading: 'Loading saved cards…',
  error: 'Couldn’t load your saved cards.',
};
