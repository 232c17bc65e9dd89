import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { CheckBox } from '../../ui/Check';
import { IconButton } from '../../ui/IconButton';
import { PlanCard, PlanLink, PlanSection } from '../../ui/kits/planKit';
import { Aim } from '../../ui/page/InSight';
import { CardChoice, cash } from '../cards/CardChoice';
import { termsText } from '../cards/termsText';
import type { SavedCards } from '../cards/useSavedCards';
import {
  cardRidePayment,
  cashRidePayment,
  PAYSTACK_TRIP_CONSENT_VERSION,
  type RidePayment,
} from './ridePayment';

type Props = {
  saved: Pick<SavedCards, 'cards' | 'known' | 'failed' | 'loading'>;
  /** Unknown while there is no price. */
  cardAvailable: boolean | undefined;
  disabled?: boolean;
  value: RidePayment;
  onChange: (payment: RidePayment) => void;
  onOpen: (page: 'cards' | 'add') => void;
};

export const chargeConsent =
  'I authorise this one-time fare charge after a driver accepts. This does not authorise future ride charges.';

/** "Pay for your ride": cash, or a saved card with the consent to charge it. */
export function RidePaymentChoice({ saved, cardAvailable, disabled, value, onChange, onOpen }: Props) {
  const { cards, known, failed, loading } = saved;
  const chosen = value.method === 'CARD' ? cards.find(({ id }) => id === value.cardId) : undefined;
  return (
    <PlanSection
      title="Pay for your ride"
      action={
        <IconButton
          label="Manage saved cards"
          icon="trash"
          disabled={disabled}
          onPress={() => onOpen('cards')}
        />
      }
    >
      <PlanCard>
        <View role="radiogroup" aria-label="Payment method">
          <CardChoice
            last={cards.length === 0}
            role="radio"
            card={cash}
            detail="Pay the final fare to your driver."
            checked={value.method === 'CASH'}
            disabled={disabled}
            onPress={() => onChange(cashRidePayment())}
          />
          {cards.map((card) => (
            <CardChoice
              key={card.id}
              last={card === cards.at(-1)}
              role="radio"
              card={card}
              text={`Card ending ${card.last4}`}
              label={`Pay with card ending ${card.last4}`}
              checked={card === chosen}
              disabled={disabled || !cardAvailable}
              onPress={() => onChange(cardRidePayment(card))}
            />
          ))}
        </View>
        {loading && !known && !failed ? <Note text="Loading saved cards…" /> : null}
        {failed ? <Note text="Saved cards could not be refreshed. Cash remains available." /> : null}
        {cards.length === 0 && !loading ? <Note text="No active saved card yet." /> : null}
        <PlanLink
          start
          icon="plus"
          title="Add debit/credit card"
          label="Add debit or credit card"
          disabled={disabled}
          onPress={() => onOpen('add')}
        />
        {/* Whoever has no card yet reads so above: a price with it is asked for once they have added one. */}
        {cardAvailable === false && cards.length > 0 ? (
          <Note text="Card payment is not available for this quote right now. Cash remains available." />
        ) : null}
      </PlanCard>
      {chosen && cardAvailable ? (
        <PlanCard>
          <Txt as="value">{`Card payment · •••• ${chosen.last4}`}</Txt>
          <Txt as="small" muted>
            No card charge is sent when you request the ride. Vuro sends one charge for the quoted fare only
            after a driver accepts.
          </Txt>
          <Aim>
            <CheckBox
              label={chargeConsent}
              value={value.accepted}
              disabled={disabled}
              onChange={(accepted) => onChange({ ...value, accepted })}
            />
          </Aim>
          <Note text={`Terms: ${termsText(PAYSTACK_TRIP_CONSENT_VERSION)}`} />
        </PlanCard>
      ) : null}
    </PlanSection>
  );
}

const Note = ({ text }: { text: string }) => (
  <Txt as="small" muted live>
    {text}
  </Txt>
);
