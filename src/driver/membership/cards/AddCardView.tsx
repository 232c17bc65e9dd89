import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { checkoutUrl } from '../../../core/openPaymentPage';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space } from '../../../ui/base/tokens';
import { CheckBox } from '../../../ui/Check';
import { Icon } from '../../../ui/Icon';
import { DriverAction, DriverPanel, VURO_BLUE, VURO_LINE } from '../../../ui/kits/driverKit';
import type { DriverPaymentChoice } from '../paymentRecords';
import { shortDate } from '../paymentWords';
import { Fact, IconHead, Price, Stack } from '../pieces';
import type { DriverCardSetup } from './useDriverCardSetup';

type Props = DriverCardSetup & {
  choice: DriverPaymentChoice | null;
  backTitle: string;
  onBack: () => void;
  onCards: () => void;
};

export function AddCardView({ choice, backTitle, onBack, onCards, ...setup }: Props) {
  const { loading, availability, outcome, note, busy, error, onRefresh } = setup;
  return (
    <Stack testID="driver-phase4-add-card">
      <View>
        <Txt as="heading" header>
          Add a Payment Card
        </Txt>
        <Txt muted>Add a debit or credit card to pay for your Vuro monthly membership.</Txt>
      </View>
      <DriverPanel blue>
        <Txt as="heading" header>
          Vuro Monthly Membership
        </Txt>
        <Price amount="R500" unit="/ month" />
        <Fact label="Trip commission" value="R0 only while membership is active" />
        <Fact label="Service fees" value="Still apply" />
        <Fact label="Billing frequency" value="Monthly" />
        <Fact label="Selected start date" value={startDate(choice)} />
      </DriverPanel>
      <DriverPanel>
        <IconHead icon="lock" title="Secure Card Payment" />
        <Txt>
          Cardholder name, card number, expiry date and CVV are entered on Paystack's secure checkout, not in
          Vuro. Only masked card details are returned after verified setup.
        </Txt>
        {['Cardholder Name', 'Card Number', 'Expiry Date', 'CVV / Security Code'].map((label) => (
          <View key={label} style={styles.later}>
            <Txt as="caption">{label}</Txt>
            <View style={styles.box}>
              <Icon name="lock" size={16} color={VURO_BLUE} />
              <Txt as="small" muted style={styles.fill}>
                Enter securely with Paystack
              </Txt>
            </View>
          </View>
        ))}
      </DriverPanel>
      <DriverPanel>
        <Txt as="heading" header>
          Verification & Billing
        </Txt>
        <Fact label="Card verification charge" value="R5.00 once" />
        <Fact label="After successful verification" value="R5 Vuro credit" />
        <Fact label="Monthly membership fee" value="R500 (separate)" />
        <Fact label="Automatic billing selection" value={automatic(choice)} />
        <Notice
          icon="info"
          text="The R5 verification charge is recorded as an internal Vuro credit, not automatically refunded to your bank card. It does not pay for or activate the R500 membership."
        />
        <Notice
          icon="info"
          text="Adding a card will not enable automatic billing. Default-card selection and membership payment remain separate steps."
        />
      </DriverPanel>

      {loading ? <ActivityIndicator color={VURO_BLUE} aria-label="Loading card setup" /> : null}
      {!loading && !availability ? (
        <DriverPanel>
          <Notice mood="bad" icon="alert" text={error || 'Card setup is unavailable.'} />
          <DriverAction title="Retry" busy={busy} onPress={onRefresh} />
        </DriverPanel>
      ) : null}
      {!loading && availability ? (
        <DriverPanel>
          {outcome === 'saved' ? <Added onCards={onCards} /> : <NextStep {...setup} />}
        </DriverPanel>
      ) : null}
      <Notice mood={outcome === 'saved' ? 'good' : 'info'} icon="info" text={note} />
      <Notice mood="bad" icon="alert" text={availability ? error : ''} />
      <DriverAction secondary title={backTitle} onPress={onBack} />
    </Stack>
  );
}

const startDate = (choice: DriverPaymentChoice | null) => {
  const day = /^\d{4}-\d\d-\d\d$/.test(choice?.start_date ?? '') ? shortDate(choice?.start_date) : '';
  return day && day !== 'Not available' ? day : 'Not selected';
};
const automatic = (choice: DriverPaymentChoice | null) =>
  choice ? `Requested: ${choice.automatic_billing ? 'On' : 'Off'}` : 'Not selected';

const Added = ({ onCards }: { onCards: () => void }) => (
  <>
    <Txt as="heading" header color={shared.good.ink}>
      Card Added Successfully
    </Txt>
    <Txt>
      Your payment method has been securely verified and saved to your Vuro account. Full card details are not
      stored by the app.
    </Txt>
    <DriverAction title="View Saved Payment Cards" onPress={onCards} />
    <Notice
      icon="info"
      text="Confirm Membership requires a separate successful R500 membership payment. That payment step is not enabled by card setup."
    />
    <DriverAction
      secondary
      disabled
      title="Confirm Membership (Payment Required)"
      onPress={() => undefined}
    />
  </>
);

/** What the driver can do next. While a payment is open, that is to check it, never to begin another. */
function NextStep({ availability, operation, agreed, uncertain, outcome, busy, ...on }: DriverCardSetup) {
  const refresh = (
    <DriverAction secondary title="Refresh Card Setup Status" disabled={busy} onPress={on.onRefresh} />
  );
  const check = { title: busy ? 'Checking…' : 'Check Verification Status', busy };
  if (operation)
    return (
      <>
        <Txt as="heading" header>
          Card Verification Status
        </Txt>
        <Txt>
          A card-setup request is already in progress. Do not start another R5 verification while its status
          is unresolved.
        </Txt>
        <Fact label="Provider status" value={operation.state.replaceAll('_', ' ').toLowerCase()} />
        {checkoutUrl(operation.checkout_url) ? (
          <DriverAction
            secondary
            title="Resume Secure Paystack Checkout"
            disabled={busy}
            onPress={on.onResume}
          />
        ) : null}
        <DriverAction {...check} onPress={on.onCheck} />
        {refresh}
      </>
    );
  if (outcome === 'paidOnly')
    return (
      <>
        <Notice
          mood="warn"
          icon="alert"
          text="The R5 transaction was recorded but a reusable card could not be verified. Contact support before another setup."
        />
        <DriverAction {...check} onPress={on.onRefresh} />
      </>
    );
  if (uncertain || !availability?.setup_available)
    return (
      <>
        <Notice
          mood="warn"
          icon="alert"
          text={
            uncertain
              ? 'The previous setup request may have reached the server. Refresh its status before retrying.'
              : 'Secure card setup has not been enabled for this driver account. No charge has been initiated.'
          }
        />
        {refresh}
      </>
    );
  return (
    <>
      <CheckBox
        label="I agree to a once-off R5 card-verification charge through Paystack. I understand it creates an internal Vuro credit and does not activate membership or automatic billing."
        value={agreed}
        onChange={on.onAgree}
      />
      <DriverAction
        title={busy ? 'Processing…' : 'Add Card & Continue'}
        busy={busy}
        disabled={!agreed}
        onPress={on.onStart}
      />
      <Txt as="small" muted>
        Paystack checkout opens only after you accept and select Add Card & Continue. No payment is initiated
        by viewing this screen.
      </Txt>
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  later: { gap: space.xs },
  box: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: VURO_LINE,
    backgroundColor: shared.page,
  },
});
