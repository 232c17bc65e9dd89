import { View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { BoxMark, RadioMark } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { WalletCardPicture, walletColours } from '../../ui/kits/walletKit';
import { Pill } from '../../ui/Pill';
import { cardLabel, type WalletCard } from './savedCards';

type Card = Pick<WalletCard, 'last4' | 'isDefault' | 'expired'> & { brand: WalletCard['brand'] | 'CASH' };

/** Stands among the cards wherever riders choose how to pay. */
export const cash: Card = { brand: 'CASH', last4: '', isDefault: false };

export const spokenCard = (card: Card) =>
  card === cash
    ? 'Cash'
    : `${cardLabel(card)}${card.isDefault ? ', default' : ''}${card.expired ? ', expired' : ''}`;

type FaceProps = {
  card: Card;
  /** What stands beside the picture, where the digits alone don't say enough. */
  text?: string;
  detail?: string;
};
type Props = FaceProps & {
  role: 'checkbox' | 'radio';
  /** What a screen reader says, where the card's own name isn't enough. */
  label?: string;
  checked: boolean;
  disabled?: boolean;
  last?: boolean;
  onPress: () => void;
};

/** One of the rider's ways to pay among others. */
export const CardChoice = ({ card, text, detail, label = spokenCard(card), last, ...choice }: Props) => (
  <Press {...choice} label={label} style={[cardRow, last && lastRow]}>
    {choice.role === 'radio' ? <RadioMark on={choice.checked} /> : <BoxMark on={choice.checked} />}
    <CardFace card={card} text={text} detail={detail} />
  </Press>
);

/** The same, where a press leads to what there is to know about it. */
export const CardLink = ({ card, onPress }: Pick<Props, 'card' | 'onPress'>) => (
  <Press label={spokenCard(card)} onPress={onPress} style={cardRow}>
    <CardFace card={card} />
    <Icon name="chevron" size={18} color={walletColours.muted} />
  </Press>
);

export const CardRow = ({ card, last }: { card: Card; last: boolean }) => (
  <View accessible role="img" aria-label={spokenCard(card)} style={[cardRow, last && lastRow]}>
    <CardFace card={card} />
  </View>
);

export const CardFace = ({ card, text, detail }: FaceProps) => (
  <>
    <WalletCardPicture brand={card.brand} />
    {/* With large text the mark takes a line of its own. */}
    <View style={words}>
      <View style={{ flexGrow: 1, flexShrink: 1 }}>
        <Txt style={{ fontWeight: '600' }}>{text ?? (card === cash ? 'Cash' : `•••• ${card.last4}`)}</Txt>
        {detail ? (
          <Txt as="small" muted>
            {detail}
          </Txt>
        ) : null}
      </View>
      <View>
        {card.expired ? (
          <Pill mood="warn" icon="alert" text="Expired" />
        ) : card.isDefault ? (
          <Pill text="Default" />
        ) : null}
      </View>
    </View>
  </>
);

const words = {
  flex: 1,
  flexDirection: 'row',
  flexWrap: 'wrap',
  alignItems: 'center',
  columnGap: space.m,
} as const;
export const cardRow = {
  minHeight: 58,
  flexDirection: 'row',
  alignItems: 'center',
  gap: space.m,
  paddingVertical: space.s,
  borderBottomWidth: 1,
  borderBottomColor: walletColours.line,
} as const;
const lastRow = { borderBottomWidth: 0 };
