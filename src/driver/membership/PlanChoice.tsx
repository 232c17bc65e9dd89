import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Switch } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { Foot } from '../../ui/page/Foot';
import type { PlanProps } from './PlanView';
import type { DriverBilling } from './paymentRecords';
import { activePlan, isMembership, shortDate } from './paymentWords';
import { Fact, IconHead, Price, Stack } from './pieces';
import { startOf } from './planSteps';
import { StartCalendar } from './StartCalendar';

type Props = PlanProps & { billing: DriverBilling };

/** The steps from the two plans to a choice. */
export function PlanChoice(props: Props) {
  switch (props.step) {
    case 'compare':
      return <Compare {...props} />;
    case 'configure':
      return <Configure {...props} />;
    case 'reviewMembership':
      return <ReviewMembership {...props} />;
    case 'reviewCommission':
      return <ReviewCommission {...props} />;
    default:
      return null;
  }
}

const Title = ({ text }: { text: string }) => (
  <Txt as="heading" header>
    {text}
  </Txt>
);

function Compare({ billing, onGo, onChooseMembership }: Props) {
  const member = isMembership(billing.active_plan);
  return (
    <Stack>
      <Title text="Choose how you pay Vuro" />
      <Txt muted>
        Select the payment model that works best for your driving activity. You can review your selection
        before confirming.
      </Txt>
      <PlanCard
        current={!member && activePlan(billing.active_plan) === 'Commission Plan'}
        button="Choose Commission Plan"
        onPress={() => onGo(member ? 'cancel' : 'reviewCommission')}
      />
      <PlanCard
        monthly
        current={member}
        button={member ? 'Manage Membership' : 'Choose Membership'}
        onPress={member ? () => onGo('cancel') : onChooseMembership}
      />
      <Notice
        icon="info"
        text="Your total cost depends on trip activity and applicable service fees. Vuro does not quote a fixed commission percentage here."
      />
    </Stack>
  );
}

type CardProps = {
  monthly?: boolean;
  current: boolean;
  button: string;
  final?: boolean;
  onPress: () => void;
};
const PlanCard = ({ monthly = false, current, button, ...press }: CardProps) => (
  <DriverPanel blue={current}>
    <IconHead
      icon={monthly ? 'calendar' : 'wallet'}
      title={monthly ? 'Vuro Monthly Membership' : 'Commission Plan'}
    />
    {current ? <Pill text="Current Plan" /> : null}
    <Price amount={monthly ? 'R500' : 'R0'} unit="/ month" />
    <Txt>
      {monthly
        ? 'Pay a fixed monthly fee and drive without Vuro trip commission while your membership is active.'
        : 'Only pay commission when you complete trips. No fixed monthly membership fee.'}
    </Txt>
    {(monthly
      ? [
          'R0 Vuro trip commission while active',
          'Applicable service fees still apply',
          'Predictable monthly membership cost',
        ]
      : ['Commission on completed trips', 'Applicable service fees still apply', 'No monthly subscription']
    ).map((line) => (
      <Txt key={line}>{`✓ ${line}`}</Txt>
    ))}
    <DriverAction secondary title={button} {...press} />
  </DriverPanel>
);

const modes = [
  ['today', 'Start Today'],
  ['future', 'Choose a Future Date'],
] as const;

function Configure({ wish, onWish, onGo }: Props) {
  const { mode, day, automatic } = wish;
  return (
    <Stack>
      <Title text="Vuro Monthly Membership" />
      <DriverPanel blue>
        <Price amount="R500" unit="/ month" />
        <Txt>
          No Vuro trip commission while your membership is active. Applicable service fees still apply.
        </Txt>
      </DriverPanel>
      <Title text="When should your membership start?" />
      <View role="radiogroup" aria-label="When should your membership start?" style={styles.modes}>
        {modes.map(([id, title]) => (
          <Press
            key={id}
            role="radio"
            label={title}
            checked={id === mode}
            onPress={() => onWish({ mode: id })}
            style={[styles.mode, id === mode && styles.chosen]}
          >
            <Icon name={id === mode ? 'check' : 'calendar'} color={VURO_BLUE} />
            <Txt as="value" style={styles.fill}>
              {title}
            </Txt>
          </Press>
        ))}
      </View>
      {mode === 'future' ? (
        <DriverPanel>
          <Txt as="value">{`Select a start date: ${shortDate(day)}`}</Txt>
          <StartCalendar value={day} onChange={(next) => onWish({ day: next })} />
        </DriverPanel>
      ) : null}
      <DriverPanel>
        <Switch
          label="Enable Automatic Monthly Billing"
          detail={automatic ? 'On' : 'Off'}
          value={automatic}
          onChange={(next) => onWish({ automatic: next })}
        />
      </DriverPanel>
      <Notice
        icon="info"
        text={
          automatic
            ? 'Your monthly membership will renew automatically, subject to successful payment.'
            : 'You will need to make each monthly payment manually to keep your membership active.'
        }
      />
      <Txt muted>
        Membership benefits start on your selected date only after the required payment succeeds.
      </Txt>
      <Foot>
        <DriverAction title="Review Selection" onPress={() => onGo('reviewMembership')} />
      </Foot>
    </Stack>
  );
}

const ReviewMembership = ({ wish, busy, onSave }: Props) => (
  <Stack>
    <Title text="Review your selection" />
    <DriverPanel blue>
      <IconHead icon="calendar" title="Vuro Monthly Membership" />
      <Price amount="R500" unit="/ month" />
    </DriverPanel>
    <DriverPanel>
      <Fact label="Monthly membership" value="R500" />
      <Fact label="Trip commission" value="R0 while active" />
      <Fact label="Service fees" value="Applicable" />
      <Fact label="Billing frequency" value="Monthly" />
      <Fact label="Selected start date" value={shortDate(startOf(wish))} />
      <Fact label="Automatic billing" value={wish.automatic ? 'On' : 'Off'} />
      <Fact label="First payment" value="R500 at checkout" />
      <Fact label="Next renewal" value="Shown before payment" />
    </DriverPanel>
    <Notice icon="info" text="The R500 membership fee is separate from applicable trip service fees." />
    <Title text="Next Step: Payment Details" />
    <Txt muted>Add a payment card to complete your membership selection.</Txt>
    <Foot>
      <DriverAction title={busy ? 'Saving…' : 'Continue to Add Payment Card'} busy={busy} onPress={onSave} />
    </Foot>
    <Notice
      icon="info"
      text="No payment has been taken. Your membership only becomes active after the required payment succeeds and your selected start date is reached."
    />
  </Stack>
);

const ReviewCommission = ({ busy, onKeepCommission }: Props) => (
  <Stack>
    <Title text="Review your selection" />
    <PlanCard current button="Keep Commission Plan" final onPress={onKeepCommission} />
    <Notice icon="info" text="No separate membership payment or card is required for the Commission Plan." />
    <Foot>
      <DriverAction
        title={busy ? 'Confirming…' : 'Confirm Commission Plan'}
        busy={busy}
        final
        onPress={onKeepCommission}
      />
    </Foot>
  </Stack>
);

const styles = StyleSheet.create({
  fill: { flexShrink: 1 },
  modes: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  mode: {
    minHeight: 52,
    flexGrow: 1,
    flexBasis: 150,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.s,
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: shared.edge,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: VURO_BLUE, backgroundColor: VURO_PALE },
});
