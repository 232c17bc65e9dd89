import { View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { BoxMark, RadioMark } from '../../ui/Check';
import { WalletCardPicture, walletColours } from '../../ui/kits/walletKit';
import { Pill } from '../../ui/Pill';
import { cardLabel, type WalletCard } from './savedCards';

type Card = Pick<WalletCard, 'brand' | 'last4' | 'isDefault' | 'expired'>;

export const spokenCard = (card: Card) =>
  `${cardLabel(card)}${card.isDefault ? ', default' : ''}${card.expired ? ', expired' : ''}`;

type Props = {
  card: Card;
  role: 'checkbox' | 'radio';
  /** What stands beside the picture, where the digits alone don't say enough. */
  text?: string;
  /** What a screen reader says, where the card's own name isn't enough. */
  label?: string;
  checked: boolean;
  disabled?: boolean;
  last?: boolean;
  onPress: () => void;
};

/** One of the rider's cards among others. */
export const CardChoice = ({ card, text, label = spokenCard(card), last, ...choice }: Props) => (
  <Press {...choice} label={label} style={[row, last && lastRow]}>
    {choice.role === 'radio' ? <RadioMark on={choice.checked} /> : <BoxMark on={choice.checked} />}
    <CardFace card={card} text={text} />
  </Press>
);

export const CardRow = ({ card, last }: { card: Card; last: boolean }) => (
  <View accessible role="img" aria-label={spokenCard(card)} style={[row, last && lastRow]}>
    <CardFace card={card} />
  </View>
);

const CardFace = ({ card, text = `•••• ${card.last4}` }: { card: Card; text?: string }) => (
  <>
    <WalletCardPicture brand={card.brand} />
    <Txt style={{ flex: 1, fontWeight: '600' }}>{text}</Txt>
    {card.isDefault || card.expired ? (
      <View>
        <Pill text={card.expired ? 'Expired' : 'Default'} />
      </View>
    ) : null}
  </>
);

const row = {
  minHeight: 58,
  flexDirection: 'row',
  alignItems: 'center',
  gap: space.m,
  borderBottomWidth: 1,
  borderBottomColor: walletColours.line,
} as const;
const lastRow = { borderBottomWidth: 0 };
