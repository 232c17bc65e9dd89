import { useState } from 'react';
import { Share, StyleSheet } from 'react-native';
import type { Job } from '../core/records/trip';
import { useAction } from '../core/useAction';
import { currentFix } from '../maps/location';
import { callHelp } from '../platform/links';
import { space } from '../ui/base/tokens';
import { PlanProblem } from '../ui/kits/planKit';
import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';
import { Layer } from '../ui/layers/Layer';
import { Scroll } from '../ui/page/Scroll';

type Props = { job: Pick<Job, 'id'>; onClose: () => void };

/** Help during a trip. It lies above everything else, asks the backend for nothing and so works offline. */
export function TripSafety({ job, onClose }: Props) {
  const { busy, error, run, setError } = useAction();
  const [shared, setShared] = useState(false);
  const share = () =>
    run(async () => {
      setShared(false);
      const { lat, lng } = await currentFix();
      await Share.share({
        message: `VURO ride ${job.id}\nMy location now: https://maps.google.com/?q=${lat},${lng}`,
      });
      setShared(true);
    });
  return (
    <Layer level="emergency" label="Trip safety" onClose={onClose}>
      <SafetyPage {...{ busy, error, shared, onClose }} onCall={() => callHelp(setError)} onShare={share} />
    </Layer>
  );
}

type PageProps = {
  busy: boolean;
  error: string;
  shared: boolean;
  onCall: () => void;
  onShare: () => void;
  onClose: () => void;
};
export const SafetyPage = ({ busy, error, shared, onCall, onShare, onClose }: PageProps) => (
  <Scroll contentContainerStyle={styles.page}>
    <Heading>Trip safety</Heading>
    <Button title="Call emergency services · 112" danger large onPress={onCall} />
    <Copy muted>
      Opens your phone’s emergency dialler. VURO has no staffed emergency callback service in this test build.
    </Copy>
    <Card>
      <Heading>Share your current location</Heading>
      <Copy>
        Choose a trusted contact in your phone’s share menu. This shares a location snapshot, not a live
        tracking link.
      </Copy>
      <Button
        title={busy ? 'Finding your location…' : 'Share current location'}
        label="Share current location"
        secondary
        busy={busy}
        disabled={busy}
        onPress={onShare}
      />
    </Card>
    <Copy muted>
      Check vehicle details and use the ride PIN at pickup. A safety callback PIN is a separate feature
      awaiting the VURO response workflow.
    </Copy>
    <PlanProblem error={error} />
    {shared ? (
      <Copy>
        Your phone’s share menu opened. Only the selected app or contact receives anything you send.
      </Copy>
    ) : null}
    <Button title="Back to trip" secondary onPress={onClose} />
  </Scroll>
);

const styles = StyleSheet.create({ page: { padding: space.l, gap: space.l } });
