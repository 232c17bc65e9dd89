/*
 * Chooses the page to draw from the hub's page type and from whether a monitor and a trip are
 * there to fill it.
 */
import { Txt } from '../../../ui/base/Txt';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { CurrentRides } from './CurrentRides';
import { MonitoredRide } from './MonitoredRide';
import { MonitorFrame, type MonitorHub } from './MonitorFrame';
import { SharingReview } from './SharingReview';

export function MonitorView(hub: MonitorHub) {
  const { page, monitor, trip } = hub;
  if (page.type === 'list') return <CurrentRides hub={hub} />;
  // A monitor without the trip means that the ride is gone. Without a monitor nothing is known
  // yet, so the detail page below stays mounted and keeps its map.
  if (monitor && !trip) return <NoLonger hub={hub} />;
  if (page.type === 'detail') return <MonitoredRide hub={hub} />;
  // Only grant and revoke get this far.
  return monitor && trip ? (
    <SharingReview hub={hub} page={page} monitor={monitor} trip={trip} />
  ) : (
    <MonitorFrame hub={hub} />
  );
}

const NoLonger = ({ hub }: { hub: MonitorHub }) => (
  <MonitorFrame hub={hub}>
    <Txt as="heading" header>
      This trip is no longer available here
    </Txt>
    <Txt>The ride may have ended, sharing may have stopped or membership may have changed.</Txt>
    <FundingButton secondary title="Back to current rides" onPress={hub.onPrevious} />
  </MonitorFrame>
);
