import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { pickupViewStyles as colours, PickupButton } from '../../ui/kits/pickupKit';
import { PlanCard, PlanProblem } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { BackArrow } from '../../ui/page/BackArrow';
import { FootedPage } from '../../ui/page/FootedPage';
import { useShort } from '../../ui/useShort';
import { CarCard, IconCard } from './CarCard';
import type { MetDriver } from './metDriver';

type Reported = { driver: MetDriver | null };
type Props = Reported & {
  outcome: { reference: string };
  /** What becomes of a fare that a card has paid. */
  refund?: ReactNode;
  busy: boolean;
  error: string;
  onBack: () => void;
  onSupport: () => void;
  onFindAnother: () => void;
  onEmergency: () => void;
};

/** After a report that the wrong driver or car came: what happened, and what to do now. */
export const RiderSafetyCancelled = ({ outcome, driver, refund, busy, error, ...on }: Props) => (
  <FootedPage
    top={<BackArrow color={colours.ink} onPress={on.onBack} style={styles.back} />}
    footer={
      <PickupButton primary title="Find another ride" disabled={busy} final onPress={on.onFindAnother} />
    }
  >
    <View style={styles.head}>
      {useShort() ? null : <IconTile icon="sos" size={76} color={shared.danger} fill={shared.bad.fill} />}
      <Txt as="display" header center color={colours.ink}>
        Trip cancelled
      </Txt>
    </View>
    <KeepAway onEmergency={on.onEmergency} />
    <IconCard
      icon="search"
      title="Investigation opened"
      texts={[
        'Your safety report has been submitted.',
        'Our safety team can review the assigned driver, vehicle and trip details.',
        `Report reference: ${outcome.reference}`,
      ]}
    />
    <CarCard driver={driver} />
    <IconCard
      icon="wallet"
      title="No cancellation fee"
      texts={['You will not be charged a cancellation fee for this trip.']}
    />
    {refund}
    <PickupButton title="Contact safety support" onPress={on.onSupport} />
    <PlanProblem error={error} />
  </FootedPage>
);

/** Comes first, in sight on the smallest phone: the wrong car may stand right there. */
const KeepAway = ({ onEmergency }: { onEmergency: () => void }) => (
  <>
    <IconCard danger icon="alert" title="Do not enter the vehicle." texts={['Move to a safe place.']} />
    <PickupButton
      danger
      icon="alert"
      title="Emergency / SOS"
      label="Emergency or SOS"
      onPress={onEmergency}
    />
  </>
);

type PendingProps = Reported & {
  busy: boolean;
  loading: boolean;
  error: string;
  onBack: () => void;
  onRetry: () => void;
  onEmergency: () => void;
};

/** The ride is cancelled, and the backend hasn't yet said that the report is there. */
export const SafetyReportPending = ({ driver, busy, loading, error, ...on }: PendingProps) => (
  <PlanScreen
    title="Checking safety report"
    step="Trip cancelled"
    backLabel="Back"
    resetKey="safety-pending"
    onBack={on.onBack}
    footer={<PickupButton primary title="Retry safety status" disabled={loading} onPress={on.onRetry} />}
  >
    <KeepAway onEmergency={on.onEmergency} />
    <PlanCard>
      <Txt as="heading" header>
        Confirming your safety report…
      </Txt>
      <Txt>
        Your trip is cancelled. We will only show Investigation opened after the saved report is confirmed.
      </Txt>
      <ErrorNotice message={error} />
    </PlanCard>
    <CarCard driver={driver} />
  </PlanScreen>
);

const styles = StyleSheet.create({
  back: { alignSelf: 'flex-start', marginLeft: space.xs },
  head: { alignItems: 'center', gap: space.s },
});
