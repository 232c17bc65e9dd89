import { type ReactNode, use } from 'react';
import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { DriverAction } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { BackLink } from '../../ui/page/BackLink';
import { FootContext } from '../../ui/page/Foot';
import { InSight } from '../../ui/page/InSight';
import { PlanChoice } from './PlanChoice';
import { PlanOverview } from './PlanOverview';
import type { DriverBilling, DriverPaymentChoice } from './paymentRecords';
import { Stack } from './pieces';
import type { PlanStep, PlanWish } from './planSteps';

export type PlanProps = {
  step: PlanStep;
  billing: DriverBilling | undefined;
  choice: DriverPaymentChoice | null;
  loading: boolean;
  billingFailed: boolean;
  choiceFailed: boolean;
  wish: PlanWish;
  note: string;
  error: string;
  busy: boolean;
  onRetryBilling: () => void;
  onRetryChoice: () => void;
  onRefresh: () => void;
  /** Says where the way back leads. */
  backTitle: string;
  onBack: () => void;
  onGo: (step: PlanStep) => void;
  onChooseMembership: () => void;
  onWish: (change: Partial<PlanWish>) => void;
  onSave: () => void;
  onKeepCommission: () => void;
  /** What a step shows that reads its own records, such as the saved cards. */
  section: ReactNode;
};

export function PlanView(props: PlanProps) {
  const { step, billing, loading, billingFailed, choiceFailed, note, error, section } = props;
  const overview = step === 'overview';
  const foot = use(FootContext);
  return (
    <ToneProvider value={tones.driver}>
      <Stack testID="vuro-driver-membership-payments">
        {/* Each step is read from its top. */}
        <View style={overview ? { position: 'absolute', top: 0 } : { alignItems: 'flex-start' }}>
          <InSight key={step}>
            {overview ? null : <BackLink title={props.backTitle} onPress={props.onBack} />}
          </InSight>
        </View>
        {loading ? <Loading text="Loading your plan…" /> : null}
        {billingFailed ? (
          <Notice
            mood="warn"
            icon="alert"
            text="We couldn't load your payment model. No plan has been assumed."
          >
            <DriverAction secondary title="Retry" onPress={props.onRetryBilling} />
          </Notice>
        ) : null}
        {choiceFailed ? (
          <Notice
            mood="warn"
            icon="alert"
            text="Membership configuration is temporarily unavailable. Your current payment model has not changed."
          >
            <DriverAction secondary title="Retry membership configuration" onPress={props.onRetryChoice} />
          </Notice>
        ) : null}
        <Notice icon="info" text={note} />
        {error ? (
          <InSight key={error}>
            <Notice mood="bad" icon="alert" text={error} />
          </InSight>
        ) : null}
        {/* If a read fails, this is only hidden: the driver may be in the middle of adding a card. */}
        {billing ? (
          <View style={billingFailed && { display: 'none' }}>
            <FootContext value={billingFailed ? null : foot}>
              {overview ? <PlanOverview {...props} billing={billing} /> : null}
              <PlanChoice {...props} billing={billing} />
              {section}
            </FootContext>
          </View>
        ) : null}
        {overview && !billingFailed ? (
          <DriverAction secondary title="Refresh Membership Status" onPress={props.onRefresh} />
        ) : null}
      </Stack>
    </ToneProvider>
  );
}
