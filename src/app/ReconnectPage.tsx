import { use, useEffect, useState } from 'react';
import { usePolling } from '../core/usePolling';
import { KnownCar } from '../rider/pickup/CarCard';
import { Button, Card, Copy, ErrorNotice, Heading } from '../ui/kits/riderKit';
import { Page } from '../ui/page/layout';
import { HelpContext } from '../ui/page/PageBoundary';
import { SafeArea } from '../ui/page/SafeArea';
import { Opening } from './Opening';
import { useRideInReach } from './runningRide';
import { SignOutBlock } from './SignOutBlock';
import type { Root } from './useRoot';

/** Whoever drives has no hand for a button, and others may not look: the app opens as soon as it can. */
function Retries({ root: { retry } }: { root: Root }) {
  usePolling(retry, 'reconnect', 15_000);
  return null;
}

/**
 * For someone who is signed in, but whose account couldn't be checked. Right after the sign-in, that may only take its
 * time.
 */
export function ReconnectPage({ root }: { root: Root }) {
  const { busy, error, verify, state } = root;
  const [patient, setPatient] = useState(true);
  const help = use(HelpContext);
  const ride = useRideInReach();
  useEffect(() => {
    // A new driver's selfie may still be on its way, over a slow line.
    const timer = setTimeout(() => setPatient(false), 30_000);
    return () => clearTimeout(timer);
  }, []);

  if (!state.checked && (busy || patient)) return <Opening role={root.role} />;
  return (
    <SafeArea role="main">
      <Page>
        <Card>
          <Heading>Reconnect your account</Heading>
          <Copy muted>Your sign-in is saved. Retry when the API is available.</Copy>
          <ErrorNotice message={error} />
          <Button title="Retry connection" disabled={busy} onPress={verify} />
        </Card>
        <Retries root={root} />
        {ride && root.role === 'rider' ? <KnownCar ride={ride} /> : null}
        {help}
        <SignOutBlock root={root} />
      </Page>
    </SafeArea>
  );
}
