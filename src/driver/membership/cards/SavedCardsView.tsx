import { StyleSheet, View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { DriverAction, DriverEmpty, DriverPanel, VURO_BLUE } from '../../../ui/kits/driverKit';
import { Loading } from '../../../ui/Loading';
import { Layer } from '../../../ui/layers/Layer';
import { useAsk } from '../../../ui/layers/useAsk';
import { Pill } from '../../../ui/Pill';
import { Foot } from '../../../ui/page/Foot';
import { Scroll } from '../../../ui/page/Scroll';
import { cardBrand, isLast4 } from '../paymentWords';
import { Confirm, Fact, Failure, IconHead, Stack } from '../pieces';
import { type DriverPaymentCard, expiry, hasExpired, type PaymentCards } from './paymentCards';

type Props = {
  /** Null when the backend's answer can't be relied on. */
  answer: PaymentCards | null | undefined;
  loading: boolean;
  failed: boolean;
  busy: boolean;
  error: string;
  success: string;
  /** The card whose options are open. */
  options: DriverPaymentCard | null;
  removing: DriverPaymentCard | null;
  onRetry: () => void;
  onAdd: () => void;
  onOptions: (card: DriverPaymentCard | null) => void;
  onDefault: (card: DriverPaymentCard) => void;
  onRemoving: (card: DriverPaymentCard | null) => void;
  onRemove: () => void;
};

export function SavedCardsView(props: Props) {
  const { answer, loading, failed, busy, error, success, options, removing, onAdd } = props;
  const cards = answer?.cards ?? [];
  const billed = cards.find((card) => card.used_for_automatic_billing);
  return (
    <Stack testID="driver-phase4-saved-cards">
      <DriverPanel blue>
        <IconHead icon="paymentCard" title="Your Payment Methods" />
        <Txt muted>
          Manage the cards linked to your Vuro account. Choose a default card for future membership payments.
        </Txt>
      </DriverPanel>
      {loading ? <Loading text="Loading your cards…" /> : null}
      {failed ? (
        <Failure
          label="Saved payment cards are not available through the current secure billing service."
          onRetry={props.onRetry}
        />
      ) : null}
      {answer === null ? (
        <Notice
          mood="warn"
          icon="alert"
          text="Saved payment methods could not be confirmed. No cards have been assumed."
        />
      ) : null}
      <Notice mood="bad" icon="alert" text={options || removing ? '' : error} />
      <Notice mood="good" icon="check" text={success} />
      {answer && cards.length === 0 ? (
        <DriverPanel>
          <DriverEmpty
            icon="paymentCard"
            title="No Payment Cards Added"
            description="Add a debit or credit card to make membership payments easier."
          />
        </DriverPanel>
      ) : null}
      {cards.map((card) => (
        <Card key={card.id} card={card} onOptions={() => props.onOptions(card)} />
      ))}
      {billed ? (
        <Notice
          icon="info"
          text={`Future automatic membership payments use ${cardBrand(billed.brand)} ending in ${billed.last4}. Your paid membership and previous transactions are unchanged by card management.`}
        />
      ) : null}
      {answer ? (
        <Foot>
          <DriverAction title={cards.length > 0 ? '+ Add New Card' : 'Add Your First Card'} onPress={onAdd} />
        </Foot>
      ) : null}
      {answer && answer.capabilities.hosted_card_setup !== true ? (
        <Notice
          mood="warn"
          icon="alert"
          text="Secure card setup and payment method changes require a verified provider connection. Actions are unavailable until that connection is enabled."
        />
      ) : null}

      {options && answer ? <Options {...props} card={options} answer={answer} /> : null}
      {removing ? (
        <Confirm
          danger
          title="Remove Payment Card?"
          text={`Are you sure you want to remove the card ending in ${removing.last4 || '••••'}? Your previous transactions and paid membership remain unchanged.`}
          positive="Remove Card"
          busy={busy}
          error={error}
          onCancel={() => props.onRemoving(null)}
          onConfirm={props.onRemove}
        />
      ) : null}
    </Stack>
  );
}

const Card = ({ card, onOptions }: { card: DriverPaymentCard; onOptions: () => void }) => (
  <DriverPanel blue={Boolean(card.is_default)}>
    <View style={styles.head}>
      <Icon name="paymentCard" color={VURO_BLUE} />
      <View style={styles.brand}>
        <Txt as="value">{cardBrand(card.brand)}</Txt>
        {card.is_default ? <Pill mood="good" text="Default Card" /> : null}
        {hasExpired(card) ? <Pill mood="warn" icon="alert" text="Expired" /> : null}
      </View>
      <IconButton label={`Options for card ending ${card.last4 ?? ''}`} icon="more" onPress={onOptions} />
    </View>
    <Txt as="title">{`•••• •••• •••• ${isLast4(card.last4) ? card.last4 : '••••'}`}</Txt>
    <Fact label="Cardholder" value={card.holder_name?.slice(0, 90) || 'Not available'} />
    <Fact label="Expires" value={expiry(card)} />
    <Notice
      icon="info"
      text={
        card.used_for_automatic_billing
          ? 'Automatic billing uses this card.'
          : 'Not used for automatic billing.'
      }
    />
  </DriverPanel>
);

type OptionsProps = Props & { card: DriverPaymentCard; answer: PaymentCards };
function Options({ card, answer, busy, error, onOptions, onDefault, onRemoving }: OptionsProps) {
  const { set_default, edit_card, remove_card } = answer.capabilities;
  const ask = useAsk();
  const title = `Card ending in ${card.last4 ?? ''}`;
  const expired = hasExpired(card);
  const explain = () =>
    void ask({
      title: 'Card details',
      text: 'To replace a card number or renew an expired card, please add a new card.',
      answers: [{ id: 'ok', title: 'OK' }],
    });
  return (
    <Layer kind="sheet" label={title} onClose={() => onOptions(null)}>
      <Scroll style={styles.sheet} contentContainerStyle={styles.options}>
        <Txt as="heading" header>
          {title}
        </Txt>
        <Notice mood="bad" icon="alert" text={error} />
        <Notice
          mood="warn"
          icon="alert"
          text={expired ? 'This card has expired and can’t be your default. Add a new card instead.' : ''}
        />
        <DriverAction
          secondary
          title="Set as Default"
          disabled={!set_default || Boolean(card.is_default) || expired}
          busy={busy}
          onPress={() => onDefault(card)}
        />
        <DriverAction
          secondary
          title="Edit Card Details"
          disabled={!edit_card || !card.editable_billing_details || busy}
          onPress={explain}
        />
        <DriverAction
          secondary
          danger
          title="Remove Card"
          disabled={!remove_card || busy}
          onPress={() => onRemoving(card)}
        />
        <DriverAction secondary title="Close" onPress={() => onOptions(null)} />
      </Scroll>
    </Layer>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  brand: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  sheet: { flexGrow: 0 },
  options: { padding: space.l, gap: space.m },
});
