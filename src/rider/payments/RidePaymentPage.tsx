import { View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { FoldArrow } from '../../ui/FoldArrow';
import { walletMoney } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { PlanButton, PlanCard, PlanLink, PlanSection } from '../../ui/kits/planKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import { TextLink } from '../../ui/TextLink';
import { CardChoice, cash } from '../cards/CardChoice';
import type { SavedCards } from '../cards/useSavedCards';
import { chargeConsent } from './RidePaymentChoice';
import { cardRidePayment, cashRidePayment, paymentBrand, type RidePayment } from './ridePayment';

type Props = {
  saved: Pick<SavedCards, 'cards' | 'loading'>;
  /** Of the wallet, in cents; unknown until it was read. */
  balance: number | undefined;
  /** Unknown while there is no price. */
  cardAvailable: boolean | undefined;
  disabled?: boolean;
  value: RidePayment;
  onChange: (payment: RidePayment) => void;
  estimatedDropoff?: string | null;
  /** Which question shows its answer. */
  help: number | null;
  onHelp: (help: number | null) => void;
  onOpen: (page: 'cards' | 'add') => void;
  onClose: () => void;
};

const questions = [
  [
    'What is my wallet balance?',
    'Your Vuro Wallet balance is the server-recorded balance shown above. Credits such as verified fare decreases appear here after posting.',
  ],
  [
    'How do I add funds?',
    'Use Wallet → Add funds when wallet top-ups are available. Adding a debit/credit card here saves a ride payment method; it is not a wallet top-up.',
  ],
] as const;

/** Everything with which a ride can be paid. */
export function RidePaymentPage({ saved, cardAvailable, disabled, value, onChange, ...page }: Props) {
  const { cards, loading } = saved;
  return (
    <ToneProvider value={tones.plan}>
      <FootedPage
        top={
          <TopBar
            title="Payment"
            centred
            backLabel="Back to Choose a ride"
            onBack={page.onClose}
            right={<TextLink title="Edit" label="Edit saved cards" onPress={() => page.onOpen('cards')} />}
          />
        }
        footer={<PlanButton title="Done" onPress={page.onClose} />}
      >
        <Balance {...page} />
        <PlanSection title="Payment methods">
          <PlanCard>
            <View role="radiogroup" aria-label="Payment methods">
              {cards.map((card) => (
                <CardChoice
                  key={card.id}
                  role="radio"
                  card={card}
                  text={`${paymentBrand(card.brand)} ·••• ${card.last4}`}
                  label={`Pay with ${card.brand} ending ${card.last4}`}
                  checked={value.cardId === card.id}
                  disabled={disabled || !cardAvailable}
                  onPress={() => onChange(cardRidePayment(card))}
                />
              ))}
              <CardChoice
                last
                role="radio"
                card={cash}
                checked={value.method === 'CASH'}
                disabled={disabled}
                onPress={() => onChange(cashRidePayment())}
              />
            </View>
            {cards.length === 0 && !loading ? (
              <Txt as="small" muted>
                No verified LIVE saved card yet.
              </Txt>
            ) : null}
            <PlanLink
              start
              icon="plus"
              title="Add debit/credit card"
              label="Add debit or credit card"
              disabled={disabled}
              onPress={() => page.onOpen('add')}
            />
          </PlanCard>
          {cardAvailable === false && cards.length > 0 ? (
            <Txt as="small" muted>
              Card is not available for this current estimate. Cash remains available. Adding a card may also
              be paused while the LIVE pilot is off.
            </Txt>
          ) : null}
          {value.cardId && cardAvailable ? (
            <CheckBox
              label={chargeConsent}
              value={value.accepted}
              disabled={disabled}
              onChange={(accepted) => onChange({ ...value, accepted })}
            />
          ) : null}
        </PlanSection>
        <Txt as="small" muted>
          {page.estimatedDropoff
            ? `Estimated dropoff · ${page.estimatedDropoff}`
            : 'Estimated dropoff updates with your selected ride.'}
        </Txt>
      </FootedPage>
    </ToneProvider>
  );
}

const Balance = ({ balance, help, onHelp }: Pick<Props, 'balance' | 'help' | 'onHelp'>) => (
  <Box border={tones.plan.line}>
    <View style={row}>
      <Icon name="wallet" color={tones.plan.accent} />
      {/* Where the two don't fit side by side, the amount goes below. */}
      <View style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' }}>
        <Txt style={{ flexGrow: 1 }}>Wallet balance</Txt>
        <Txt as="title" grow={1.4}>
          {balance === undefined ? '—' : walletMoney(balance)}
        </Txt>
      </View>
    </View>
    {questions.map(([question, answer], index) => (
      <View key={question}>
        <Press
          label={question}
          expanded={help === index}
          onPress={() => onHelp(help === index ? null : index)}
          style={row}
        >
          <Txt style={{ flex: 1 }}>{question}</Txt>
          <FoldArrow open={help === index} size={16} color={tones.plan.muted} />
        </Press>
        {help === index ? (
          <Txt as="small" muted live>
            {answer}
          </Txt>
        ) : null}
      </View>
    ))}
  </Box>
);

const row = { flexDirection: 'row', alignItems: 'center', gap: space.m } as const;
