import { useState } from 'react';
import { View } from 'react-native';
import { Row } from '../../ui/base/Row';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanButton, PlanCard, PlanLink, PlanProblem } from '../../ui/kits/planKit';
import { Choices } from '../../ui/kits/riderKit';
import { changeRoute, mostStops, type Plan } from './plan';
import { addStop, removeStop, swapRoute, toPrice, wholeRoute } from './planRoute';
import { RoutePreview, RouteSummary } from './RoutePreview';
import type { ChangePlan, StepProps } from './step';

type Props = Omit<StepProps, 'offer' | 'serverNow'> & {
  /** Reads the rides anew, where that failed. */
  onRefresh?: () => void;
};

/** "Where to?" as a whole: the route, the pickup's time and how the rider likes to travel. */
export function RouteStep({ plan, busy, locked, notice, onChange: change, ...props }: Props) {
  const { scheduled, date, time } = plan;
  const [talking, setTalking] = useState(false);
  return (
    <PlanScreen
      title="Where to?"
      step="1 of 3 · Where to?"
      backLabel="Close booking"
      onBack={props.onBack}
      disabled={busy}
      footer={toRides(plan, busy, change)}
    >
      {notice}
      <RoutePreview {...plan} />
      <RouteSummary {...plan} disabled={busy} onEdit={(field) => change({ field })} />
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xl }}>
        <PlanLink
          title="Swap route"
          icon="swap"
          disabled={locked || !plan.pickup || !plan.destination}
          onPress={() => change(swapRoute)}
        />
        <PlanLink
          title="Add a stop"
          icon="plus"
          disabled={locked || plan.stops.length >= mostStops}
          onPress={() => change(addStop)}
        />
        {plan.stops.map((_, index) => (
          <PlanLink
            // biome-ignore lint/suspicious/noArrayIndexKey: a stop is only known by its place in the route
            key={index}
            title={`Remove stop ${index + 1}`}
            disabled={locked}
            onPress={() => change((now) => removeStop(now, index))}
          />
        ))}
      </View>
      <PlanCard>
        <Row
          last
          label="Edit pickup time"
          lead={<Icon name={scheduled ? 'calendarClock' : 'clock'} color={tones.plan.accent} />}
          title={scheduled ? 'Scheduled pickup' : 'Leave now'}
          detail={scheduled ? `${date} at ${time} SAST` : 'Find a driver when you request'}
          disabled={locked}
          onPress={props.onLater}
        />
        {scheduled ? (
          <PlanLink
            start
            title="Leave now instead"
            disabled={locked}
            onPress={() => change((now) => changeRoute(now, { scheduled: false }))}
          />
        ) : null}
      </PlanCard>
      <PlanLink
        start
        title={talking ? 'Hide conversation preference' : 'Conversation preference'}
        disabled={locked}
        onPress={() => setTalking(!talking)}
      />
      {talking ? (
        <Choices
          value={plan.conversation}
          disabled={locked}
          onChange={(conversation) => change((now) => changeRoute(now, { conversation }))}
        />
      ) : null}
      <PlanProblem error={props.error} standing={props.standing} />
      {props.onRefresh ? <RefreshRides disabled={busy} onPress={props.onRefresh} /> : null}
    </PlanScreen>
  );
}

/** For a rider who has changed one place of the route and keeps the others. */
export const toRides = (plan: Plan, busy: boolean, onChange: ChangePlan) =>
  wholeRoute(plan) ? (
    <PlanButton title="Choose a ride" disabled={busy} onPress={() => onChange(toPrice)} />
  ) : null;

export const RefreshRides = (button: { disabled: boolean; onPress: () => void }) => (
  <PlanButton secondary title="Refresh ride options" {...button} />
);
