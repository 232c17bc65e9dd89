import type { ReactNode } from 'react';
import { View } from 'react-native';
import { CheckBox } from '../../ui/Check';
import { Button, Copy } from '../../ui/kits/riderKit';
import { CardChoice } from '../cards/CardChoice';
import { termsText } from '../cards/termsText';
import type { CardCharge } from './useCardCharge';

type Props = {
  charge: CardCharge;
  /** What a screen reader says before "card ending 1234". */
  spoken: string;
  consent: string;
  /** Before the version of the terms. */
  terms: string;
  onAddCard: () => void;
  children?: ReactNode;
};

/** The card that is to be charged, and the rider's consent to that. */
export const CardChargeForm = ({ charge, spoken, consent, terms, onAddCard, children }: Props) => (
  <>
    <View role="radiogroup" aria-label="Saved cards">
      {charge.cards.map((card) => (
        <CardChoice
          key={card.id}
          last={card === charge.cards.at(-1)}
          role="radio"
          card={card}
          text={`Card ending ${card.last4}`}
          label={`${spoken} card ending ${card.last4}`}
          checked={card === charge.chosen}
          disabled={charge.busy}
          onPress={() => charge.onChoose(card.id)}
        />
      ))}
    </View>
    {charge.cards.length === 0 ? <Copy muted>No active saved live card is available.</Copy> : null}
    <Button
      // Without a card this is the way on.
      secondary={charge.cards.length > 0}
      title="Add debit/credit card"
      disabled={charge.busy}
      onPress={onAddCard}
    />
    {charge.chosen ? (
      <CheckBox label={consent} value={charge.consent} disabled={charge.busy} onChange={charge.onConsent} />
    ) : null}
    <Copy muted>{`${terms} ${termsText(charge.termsVersion)}`}</Copy>
    {children}
  </>
);
