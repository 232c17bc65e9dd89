import { View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { IconButton } from '../../ui/IconButton';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { NoteRow, StateNote, WalletPart, WalletRow, walletColours } from '../../ui/kits/walletKit';
import { CardChoice } from '../cards/CardChoice';
import type { FundingCard } from './funding';

type Props = {
  cards: readonly FundingCard[];
  selected: string;
  state: ReadState;
  disabled?: boolean;
  /** No other card can be chosen, but cards can still be added and removed. */
  selectionDisabled?: boolean;
  onSelect: (id: string) => void;
  onManage: () => void;
  onAdd: () => void;
};

/** Which card pays. */
export function FundingCardRows({ cards, state, disabled, selectionDisabled, ...props }: Props) {
  const eligible = cards.filter(({ fundingEligible }) => fundingEligible);
  return (
    <WalletPart
      title="Payment methods"
      action={
        <IconButton
          label="Manage saved cards"
          icon="trash"
          color={walletColours.muted}
          disabled={disabled}
          onPress={props.onManage}
        />
      }
    >
      {state === 'ready' ? null : <StateNote loading={state === 'loading'} text={notes[state]} />}
      <MenuGroup>
        {state === 'ready' && eligible.length === 0 ? <NoteRow text="No eligible saved cards yet." /> : null}
        <View role="radiogroup" aria-label="Payment methods">
          {eligible.map((card) => (
            <CardChoice
              key={card.id}
              card={card}
              role="radio"
              checked={card.id === props.selected}
              disabled={disabled || selectionDisabled}
              onPress={() => props.onSelect(card.id)}
            />
          ))}
        </View>
        <WalletRow
          title="Add debit/credit card"
          icon="plus"
          blue
          last
          disabled={disabled}
          onPress={props.onAdd}
        />
      </MenuGroup>
    </WalletPart>
  );
}

const notes = {
  loading: 'Loading eligible cards…',
  error: 'Couldn’t refresh your saved cards.',
  unavailable: 'Saved cards are not available yet.',
};
