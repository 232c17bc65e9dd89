import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import { Switch } from '../../ui/Check';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { Foot } from '../../ui/page/Foot';
import { InSight } from '../../ui/page/InSight';
import type { MembershipState } from './membershipState';
import { shortDate } from './paymentWords';
import { Confirm, Fact, Failure, IconHead, Price, Stack } from './pieces';

export type Decision = 'cancel' | 'reactivate';
type Told = { busy: boolean; error: string; success: string };
type Props = {
  state: MembershipState;
  loading: boolean;
  failed: boolean;
  setting: Told;
  decision: Told;
  /** What the driver is being asked about. */
  pending: Decision | null;
  onRetry: () => void;
  onSwitch: () => void;
  onAsk: (decision: Decision | null) => void;
  onDecide: () => void;
  onGo: (section: 'cards' | 'history') => void;
};

export function MembershipView({ state, loading, failed, setting, decision, pending, ...on }: Props) {
  const { active, ends, automatic, label } = state;
  const [news, urgent] = notes[label] ?? [''];
  /** While the dialog is open, the error stands there. */
  const left = pending ? '' : decision.error;
  const reactivate = (
    <DriverAction
      title="Reactivate Membership"
      disabled={!state.mayReactivate}
      onPress={() => on.onAsk('reactivate')}
    />
  );
  return (
    <Stack testID="driver-phase4-membership-management">
      <Txt as="heading" header>
        Membership Management
      </Txt>
      {/* Drivers reactivate from wherever the page is scrolled, and cancel at its end, where the outcome stands, too. */}
      {(ends ? left : decision.success) ? (
        <InSight>
          <Notice
            mood={ends ? 'bad' : 'good'}
            icon={ends ? 'alert' : 'check'}
            text={ends ? left : decision.success}
          />
        </InSight>
      ) : null}
      {loading ? <Loading text="Loading your membership…" /> : null}
      {failed ? (
        <Failure label="Membership management actions are not yet available." onRetry={on.onRetry} />
      ) : null}
      <DriverPanel blue>
        <IconHead icon="calendar" title={state.plan} />
        <Pill mood={ends ? 'warn' : active ? 'good' : 'info'} text={label} />
        <Price amount={state.paid ? 'R500' : 'R0'} unit="/ month membership fee" />
        <Fact label="Membership start" value={state.begins} />
        <Fact label="Current paid period" value={state.period} />
        <Fact label="Next payment date" value={state.nextPayment} />
        <Fact label="Monthly fee" value="R500 if subscribed" />
        <Fact label="Payment card" value={state.card} />
        <Fact label="Automatic billing" value={onOff(automatic, 'Not confirmed')} />
      </DriverPanel>

      {ends ? (
        <DriverPanel blue>
          <Pill mood="warn" text="Cancellation Scheduled" />
          <Txt as="heading" header>{`Membership Ends: ${shortDate(ends)}`}</Txt>
          <Txt>
            Your membership remains active until its paid period ends. After that, your account returns to the
            commission model.
          </Txt>
          {state.mayReactivate ? <Foot>{reactivate}</Foot> : reactivate}
        </DriverPanel>
      ) : null}
      {state.unsettled ? (
        <Notice
          mood="warn"
          icon="alert"
          text="A membership payment record requires verification against your billing entitlement. Membership benefits have not been marked active. Contact support if you believe a payment was completed."
        />
      ) : null}
      <Notice mood={urgent ? 'warn' : 'info'} icon={urgent ? 'alert' : 'info'} text={news} />

      {active ? (
        <DriverPanel>
          <IconHead icon="shield" title="Your Membership Benefits" />
          {benefits.map((benefit) => (
            <Txt key={benefit}>{`✓ ${benefit}`}</Txt>
          ))}
          <Txt as="small" muted>
            Membership does not guarantee trips or driver approval.
          </Txt>
        </DriverPanel>
      ) : null}

      <DriverPanel>
        <IconHead icon="paymentCard" title="Billing & Payments" />
        <Fact label="Membership price" value="R500 / month" />
        <Fact label="Next payment" value={state.nextPayment} />
        <Fact label="Payment method" value={state.card} />
        <Fact label="Automatic monthly billing" value={onOff(automatic, 'Unavailable')} />
        <DriverAction secondary title="Manage Payment Method" onPress={() => on.onGo('cards')} />
        {automatic === false ? (
          <>
            <Notice
              icon="info"
              text="Manual payments are required for future periods. The current paid period is not cancelled by this choice. A month can’t be paid for in the app yet."
            />
            <DriverAction secondary disabled title="Make Monthly Payment" onPress={() => undefined} />
          </>
        ) : null}
      </DriverPanel>

      <DriverPanel>
        <Switch
          label="Automatic Monthly Billing"
          value={automatic === true}
          disabled={!state.maySwitch || automatic === null || setting.busy}
          onChange={on.onSwitch}
        />
        <Txt as="small" muted>
          Automatically charge your saved payment card each month only if you enable this setting.
        </Txt>
        <Notice icon="info" text={billingNote(automatic)} />
        <Notice mood="good" icon="check" text={setting.success} />
        <Notice mood="bad" icon="alert" text={setting.error} />
      </DriverPanel>

      {active || ends ? (
        <DriverPanel>
          <Txt as="heading" header center color={shared.danger}>
            Cancel Membership
          </Txt>
          <Txt as="small" muted center>
            Cancellation takes effect only when the current paid membership period ends.
          </Txt>
          <DriverAction
            secondary
            danger
            title="Cancel Membership"
            disabled={!state.mayCancel}
            onPress={() => on.onAsk('cancel')}
          />
          <Notice mood="good" icon="check" text={ends ? decision.success : ''} />
          <Notice mood="bad" icon="alert" text={ends ? '' : left} />
        </DriverPanel>
      ) : null}
      <DriverAction secondary title="View Payment History" onPress={() => on.onGo('history')} />

      {pending ? (
        <Confirm
          {...question(pending, state)}
          busy={decision.busy}
          error={decision.error}
          onCancel={() => on.onAsk(null)}
          onConfirm={on.onDecide}
        />
      ) : null}
    </Stack>
  );
}

const onOff = (value: boolean | null, unknown: string) => (value === null ? unknown : value ? 'On' : 'Off');

const billingNote = (automatic: boolean | null) => {
  if (automatic === null)
    return 'Automatic billing cannot be changed until the account billing service confirms your settings.';
  return automatic
    ? 'Future renewals are subject to successful payment.'
    : 'Automatic billing is off. Any future monthly payment must be made manually.';
};

const benefits = [
  'R0 Vuro trip commission while membership is active',
  'Fixed monthly membership fee of R500',
  'Applicable service fees still apply',
  'Platform access subject to driver and vehicle eligibility',
];

const notes: Readonly<Record<string, [text: string, urgent?: true]>> = {
  Scheduled: [
    'Payment has been recorded as scheduled. Membership benefits begin only when both payment success and your selected start date are confirmed.',
  ],
  'Payment Failed': [
    'Your latest membership payment needs attention. Any remaining paid benefits continue only until the paid period ends.',
    true,
  ],
  Expired: ['Your paid membership has ended. The commission model and applicable service fees apply.'],
  'Not Subscribed': ['There is no confirmed active paid membership. Commission applies to completed trips.'],
};

const question = (decision: Decision, { end, ends }: MembershipState) =>
  decision === 'cancel'
    ? {
        title: 'Cancel Your Membership?',
        text: `Your paid membership remains active through ${shortDate(end)}. After that your account returns to the commission model. This will not refund or change an already paid period.`,
        positive: 'Confirm Cancellation',
        danger: true,
      }
    : {
        title: 'Keep your membership?',
        text: `Reactivation reverses the scheduled cancellation before ${shortDate(ends)}. Automatic renewal is optional and future renewals remain subject to successful payment.`,
        positive: 'Confirm Reactivation',
      };
