import { useEffect, useRef, useState } from 'react';
import { Share } from 'react-native';
import type { Job } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { currentFix } from '../../maps/location';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { SharePage } from './journeyPages';

/**
 * Hands the ride, or where the rider is, to another app. Finding a position can take long: it keeps nobody from going
 * back, calling or getting help meanwhile.
 */
export function ShareRide({ job }: { job: Job }) {
  const { busy, error, run } = useAction();
  const [note, setNote] = useState('');
  const here = useRef(false);
  useEffect(() => {
    here.current = true;
    return () => {
      here.current = false;
    };
  }, []);
  const share = (write: () => Promise<string>) => () =>
    void run(async () => {
      setNote('');
      const message = await write();
      // A rider who has left the page by now gets no share menu.
      if (!here.current) return;
      await Share.share({ message });
      setNote('Your phone’s share menu opened. The selected app controls what you send.');
    });
  return (
    <>
      <SharePage
        busy={busy}
        note={note}
        onSummary={share(async () => rideSummary(job))}
        onLocation={share(async () => locationSnapshot(job.id, await currentFix()))}
      />
      <ErrorNotice message={error} />
    </>
  );
}

const rideSummary = (job: Job) =>
  [
    `VURO ride ${job.id}`,
    `${job.pickup_address || 'Pickup'} → ${job.dropoff_address || 'Destination'}`,
    'This is a trip summary, not a live tracking link.',
  ].join('\n');

const locationSnapshot = (id: string, { lat, lng }: { lat: number; lng: number }) =>
  [
    `VURO ride ${id}`,
    `My location snapshot: https://maps.google.com/?q=${lat},${lng}`,
    'This is not a live tracking link.',
  ].join('\n');
