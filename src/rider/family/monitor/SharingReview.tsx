/*
 * Asks for a clear yes before sharing starts or stops. Both questions share one layout, and
 * page.type chooses the words and whether there is a box to tick. Nothing is decided here: the hub
 * says whether the rider has agreed and may confirm, and it receives the answer. MonitorView draws
 * this page only when monitor and trip are both there, which is why they come as props that can't
 * be null.
 */
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { CheckBox } from '../../../ui/Check';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { MonitorFrame, type MonitorHub } from './MonitorFrame';
import type { FamilyMonitor, MonitoredTrip } from './monitor';
import { TripRoute } from './monitorKit';
import type { MonitorPage } from './useMonitor';

type Props = {
  hub: MonitorHub;
  monitor: FamilyMonitor;
  trip: MonitoredTrip;
  /**
   * Picks the pages that carry a revision, which are grant and revoke. That number is compared
   * with trip.revision below: with 0 on the page and 1 on the trip, the notice says that sharing
   * changed and asks the rider to go back.
   */
  page: Extract<MonitorPage, { revision: number }>;
};

/** What it means to share a ride, or to stop, before either is done. */
export function SharingReview({ hub, monitor, trip, page }: Props) {
  // Anything that isn't a grant is a stop. A stop takes no ticked box, and its button is marked as
  // dangerous instead.
  const grants = page.type === 'grant';
  // While the change is being sent, the way back in the footer is disabled too, so the question
  // stays until there is an outcome. The box goes by hub.free instead.
  const { busy } = hub.change;
  return (
    <MonitorFrame
      hub={hub}
      footer={
        <>
          <FundingButton
            title={grants ? 'Confirm sharing this ride' : 'Confirm stop sharing'}
            danger={!grants}
            busy={busy}
            disabled={!hub.canConfirm}
            final
            onPress={hub.onConfirm}
          />
          <FundingButton
            secondary
            title={grants ? 'Keep ride private' : 'Keep sharing'}
            disabled={busy}
            onPress={hub.onPrevious}
          />
        </>
      }
    >
      <Txt as="heading" header>
        {grants ? 'Share this ride with the Family owner?' : 'Stop sharing this ride?'}
      </Txt>
      <Box border={tones.menu.line}>
        <TripRoute trip={trip} />
        <Txt as="small" muted>
          {`Trip reference: ${trip.job_id}`}
        </Txt>
      </Box>
      {grants ? (
        <>
          <Txt>
            {`The owner of ${monitor.familyLabel} will be able to see this ride’s pickup, destination, status and fresh assigned-vehicle location.`}
          </Txt>
          <Notice
            icon="info"
            text="Only this ride is shared. Sharing ends when the ride ends, you stop it, access changes, or 12 hours after the later of confirmation and scheduled pickup. No member can switch sharing on for you. Nothing is sent to another app or contact."
          />
          <CheckBox
            label="I agree to share this ride with the Family owner."
            spoken="Agree to share this ride with the Family owner"
            value={hub.agreed}
            disabled={!hub.free}
            onChange={hub.onAgree}
          />
        </>
      ) : (
        <Txt>
          The Family owner will lose access to this ride here. Your booking and shared past-trip history are
          kept. You can review sharing again while this ride is active.
        </Txt>
      )}
      <Notice
        mood="bad"
        text={
          page.revision === trip.revision ? '' : 'Sharing changed. Go back and review its current status.'
        }
      />
    </MonitorFrame>
  );
}
