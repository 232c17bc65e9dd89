import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Radio } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { WalletPage } from '../../ui/kits/WalletPage';
import { NoteRow, StateNote } from '../../ui/kits/walletKit';
import { TextLink } from '../../ui/TextLink';
import { CardChoice, CardFace, CardRow, cardRow, cash, spokenCard } from '../cards/CardChoice';
import { cardLabel, cardRemovalGuard, type WalletCard } from '../cards/savedCards';
import { CardRemovalStatus } from './CardRemovalStatus';
import type { CardManager } from './useCardManager';

type Props = CardManager & { onAutoRefill?: () => void };

/** The rider's saved cards, to choose from and to remove once it is confirmed. */
export function RiderCardManagerView(props: Props) {
  const { snapshot, state, selected, reviewing, error } = props;
  if (props.pending) return <CardRemovalStatus {...props} />;
  const cards = snapshot?.cards ?? [];
  const count = selected.length;
  return (
    <WalletPage
      title={reviewing ? 'Remove cards?' : 'Manage cards'}
      backLabel={reviewing ? 'Back to card selection' : 'Back to previous screen'}
      onBack={props.onBack}
      right={
        <View style={{ paddingRight: space.s }}>
          <TextLink title="Cancel" label="Cancel card removal" onPress={props.onCancel} />
        </View>
      }
      news={`${reviewing} ${error}`}
      footer={
        reviewing ? (
          <DeleteButton
            title={`Confirm removal of ${count} ${count === 1 ? 'card' : 'cards'}`}
            disabled={!props.canConfirm}
            final
            onPress={props.onConfirm}
          />
        ) : cards.length === 0 ? null : (
          <DeleteButton
            title={`Delete selected${count > 0 ? ` (${count})` : ''}`}
            disabled={!props.canReview}
            onPress={props.onReview}
          />
        )
      }
    >
      <Txt>
        {reviewing
          ? `Remove ${count} saved ${count === 1 ? 'card' : 'cards'}?`
          : 'Select saved cards to remove.'}
      </Txt>
      <Notice mood="bad" text={error} />
      {state === 'ready' ? null : <StateNote loading={state === 'loading'} text={stateNotes[state]} />}
      {reviewing ? (
        <Review {...props} cards={cards} />
      ) : (
        <MenuGroup>
          {state === 'ready' && cards.length === 0 ? <NoteRow text="No saved cards yet." /> : null}
          {cards.map((card) => (
            <CardChoice
              key={card.id}
              card={card}
              role="checkbox"
              label={`Remove ${spokenCard(card)}`}
              checked={selected.includes(card.id)}
              disabled={!props.canChoose}
              onPress={() => props.onSelect(card.id)}
            />
          ))}
          <Cash />
        </MenuGroup>
      )}
      <Notice icon="info" text="Removing a card does not change past receipts." />
      {state === 'error' ? (
        <FundingButton title="Retry saved cards" secondary onPress={props.onRetry} />
      ) : null}
      {reviewing ? (
        <Txt as="small" muted>
          Confirming removes only the selected saved payment methods. It does not refund or cancel earlier
          transactions.
        </Txt>
      ) : null}
    </WalletPage>
  );
}

const stateNotes = {
  loading: 'Loading your saved cards…',
  error: 'Couldn’t refresh your saved cards. Your loaded list and selections are kept.',
  unavailable: 'Saved-card management is not available yet. No cards can be removed.',
};

const Cash = () => (
  <View
    role="checkbox"
    accessible
    aria-label="Cash cannot be removed"
    aria-checked={false}
    aria-disabled
    style={[cardRow, { borderBottomWidth: 0 }]}
  >
    <Icon name="lock" size={22} color={shared.edge} />
    <CardFace card={cash} detail="Cash cannot be removed." />
  </View>
);

function Review({ cards, onAutoRefill, ...props }: Props & { cards: readonly WalletCard[] }) {
  const { snapshot, selected, losesDefault, chosenDefault } = props;
  const staying = cards.filter(({ id, expired }) => !selected.includes(id) && !expired);
  const current = cards.find(({ isDefault }) => isDefault);
  return (
    <>
      <MenuGroup>
        {cards
          .filter(({ id }) => selected.includes(id))
          .map((card, at) => (
            <CardRow key={card.id} card={card} last={at === selected.length - 1} />
          ))}
      </MenuGroup>
      {losesDefault ? (
        <View role="radiogroup" aria-label="Choose the default after removal" style={{ gap: space.s }}>
          <Txt as="heading" header>
            Choose the default after removal
          </Txt>
          <MenuGroup>
            {staying.map((card) => (
              <CardChoice
                key={card.id}
                card={card}
                role="radio"
                label={`New default ${cardLabel(card)}`}
                checked={chosenDefault === card.id}
                onPress={() => props.onDefault(card.id)}
              />
            ))}
            <Radio
              label="No saved default card"
              value={chosenDefault === null}
              onChange={() => props.onDefault(null)}
            />
          </MenuGroup>
          <Txt as="small" muted>
            Choose explicitly. Cash stays available for rides; it cannot fund your wallet or auto-refill.
          </Txt>
        </View>
      ) : (
        <Txt muted>
          {current ? `Default stays ${cardLabel(current)}.` : 'There is no saved default card.'}
        </Txt>
      )}
      {props.needed?.length ? (
        <Notice
          mood="warn"
          icon="alert"
          text={`A ride that you booked is to be paid with ${props.needed.map(cardLabel).join(' and ')}. Once it is removed, no driver can take that ride until you choose another card for it.`}
        />
      ) : null}
      {props.needed === null ? (
        <Notice
          icon="info"
          text="We couldn’t check whether a booked ride is to be paid with a card that you selected."
        />
      ) : null}
      {snapshot && cardRemovalGuard(snapshot, selected) ? (
        <>
          <Notice
            mood="warn"
            icon="alert"
            text="This card is used for auto-refill. Choose a replacement in Auto-refill or turn it Off, then apply settings before removing this card."
          />
          {onAutoRefill ? <FundingButton title="Open Auto-refill" secondary onPress={onAutoRefill} /> : null}
          <FundingButton title="Recheck card use" secondary onPress={props.onRetry} />
        </>
      ) : null}
      {snapshot?.autoRefill.inFlight ? (
        <Notice
          icon="info"
          text="An auto-refill is already processing or pending. Card removal does not cancel that charge."
        />
      ) : null}
    </>
  );
}

const DeleteButton = (button: ComponentProps<typeof FundingButton>) => (
  <FundingButton {...button} danger icon={(ink) => <Icon name="trash" size={20} color={ink} />} />
);
