import { useState } from 'react';
import { View } from 'react-native';
import { Row } from '../../ui/base/Row';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PlanButton, PlanCard, PlanLink, PlanProblem } from '../../ui/kits/planKit';
import { Choices } from '../../ui/kits/riderKit';
import { changeRoute, mostStops } from './plan';
import { addStop, removeStop, swapRoute } from './planRoute';
import { RoutePreview, RouteSummary } from './RoutePreview';
import type { Planner } from './useBooking';

/** "Where to?" as a whole: the route, the pickup's time and how the rider likes to travel. */
export function RouteStep({ planner }: { planner: Planner }) {
  const { plan, change, busy, locked, pickup, service } = planner;
  const { scheduled, date, time } = plan;
  const [talking, setTalking] = useState(false);
  return (
    <>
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
          onPress={planner.openLater}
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
      <PlanProblem
        error={planner.error}
        standing={pickup.hint || planner.scheduleError || planner.tripNotice || service.catalogue.error}
      />
      {service.catalogue.error ? <RefreshRides planner={planner} /> : null}
    </>
  );
}

export const RefreshRides = ({ planner: { busy, service } }: { planner: Planner }) => (
  <PlanButton
    secondary
    title="Refresh ride options"
    disabled={busy}
    onPress={() => void service.catalogue.refresh()}
  />
);
