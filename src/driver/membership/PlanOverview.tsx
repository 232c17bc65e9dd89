import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import type { PlanProps } from './PlanView';
import type { DriverBilling } from './paymentRecords';
import { activePlan, isMembership, paidPeriod, shortDate } from './paymentWords';
import { Fact, IconHead, Price, Stack } from './pieces';

type Props = Pick<PlanProps, 'choice' | 'onGo'> & { billing: DriverBilling };

/** How the driver pays now, and what can be changed about it. */
export function PlanOverview({ billing, choice, onGo }: Props) {
  const plan = activePlan(billing.active_plan);
  const member = isMembership(billing.active_plan);
  const { payment_status: status } = billing;
  return (
    <Stack>
      <DriverPanel blue>
        <IconHead icon={member ? 'calendar' : 'wallet'} title={plan} />
        <Txt as="small">{standing(billing)}</Txt>
        {member ? (
          <>
            <Price amount="R500" unit="/ month" />
            <Fact label="Trip commission" value="R0 while active" />
            <Fact label="Service fees" value="Still apply" />
            <DriverAction title="Manage Membership" onPress={() => onGo('cancel')} />
          </>
        ) : (
          <>
            <Txt>Pay as you drive. No monthly membership fee.</Txt>
            <Fact label="Monthly membership fee" value="R0" />
            <Fact
              label="Trip commission"
              value={billing.commission_rate ? `${billing.commission_rate}` : 'Configured rate'}
            />
            <Fact label="Service fees" value="Applicable" />
            <DriverAction title="Explore Monthly Membership" onPress={() => onGo('compare')} />
          </>
        )}
      </DriverPanel>

      {/FAIL|UNSUCCESSFUL|DECLINED/i.test(status ?? '') ? (
        <Notice
          mood="warn"
          icon="alert"
          text="Your membership payment needs attention. Your active payment model is shown above. No new payment has been taken here."
        >
          <DriverAction secondary title="Review Payment Details" onPress={() => onGo('paymentMethod')} />
        </Notice>
      ) : null}

      {member ? (
        <DriverPanel>
          <Txt as="heading" header>
            Membership information
          </Txt>
          <Fact
            label="Start date"
            value={shortDate(billing.membership_start_date || billing.current_period_start)}
          />
          <Fact
            label="Current paid period"
            value={paidPeriod(billing.current_period_start, billing.current_period_end, 'Not available')}
          />
          <Fact label="Next payment" value={shortDate(billing.next_payment_date)} />
          <Fact label="Monthly fee" value="R500" />
          <Fact label="Automatic billing" value={billing.automatic_debits_enabled ? 'On' : 'Not confirmed'} />
          <DriverAction secondary title="Manage Payment Method" onPress={() => onGo('paymentMethod')} />
          <DriverAction secondary danger title="Cancel Membership" onPress={() => onGo('cancel')} />
        </DriverPanel>
      ) : null}

      <DriverPanel>
        <Txt as="heading" header>
          Payment overview
        </Txt>
        <Fact label="Current payment model" value={plan} />
        <Fact label="Last membership payment" value={shortDate(billing.last_payment_date)} />
        <Fact label="Next membership payment" value={shortDate(billing.next_payment_date)} />
        <Fact label="Payment status" value={status || 'Not available'} />
        <Fact label="Billing method" value={billing.billing_method || 'Not available'} />
        <DriverAction secondary title="View Payment History" onPress={() => onGo('paymentHistory')} />
      </DriverPanel>

      {choice ? (
        <Notice
          icon="info"
          text={`Your membership preference is saved for ${shortDate(choice.start_date)}. A successful payment is required before membership can activate. Your current billing model has not changed.`}
        />
      ) : null}

      <DriverPanel>
        <Txt as="heading" header>
          Compare plans
        </Txt>
        <Fact label="Commission Plan" value="R0/month · Trip commission" />
        <Fact label="Monthly Membership" value="R500/month · R0 trip commission while active" />
        <Txt as="small" muted>
          Applicable service fees continue under both plans. Total cost depends on trip activity.
        </Txt>
        <DriverAction secondary title="Choose how you pay" onPress={() => onGo('compare')} />
      </DriverPanel>
    </Stack>
  );
}

function standing({ active_plan, selected_plan }: DriverBilling) {
  const plan = activePlan(active_plan);
  if (isMembership(active_plan)) return 'Membership Active';
  return plan === 'Not available' || activePlan(selected_plan) !== plan ? 'Payment model' : 'Current Plan';
}
