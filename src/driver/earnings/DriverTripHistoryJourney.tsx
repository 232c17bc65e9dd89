import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { readJobDetail } from '../../trip/tripRecords';
import { useBack } from '../../ui/layers/useBack';
import { PastTripView, type PastTripViewName } from './PastTripView';
import { loadTripEarnings } from './tripEarnings';

type Props = {
  api: Pick<ApiClient, 'request' | 'session'>;
  id: string;
  header: ReactNode;
  onBack: () => void;
  /** For a trip that isn't over after all: opens the page of the running ride. */
  onOpenLive: () => void;
  onSupport: (topic: string, jobId: string) => void;
};

const before = { tip: 'breakdown', breakdown: 'details' } as const;

/** A past trip: where it went, and what it brought. */
export const DriverTripHistoryJourney = (props: Props) => <PastJourney key={props.id} {...props} />;

function PastJourney({ api, id, header, onBack, onOpenLive, onSupport }: Props) {
  const [view, setView] = useState<PastTripViewName>('details');
  const key = `${api.session?.user.id}:${id}`;
  const trip = usePolling(
    async () => readJobDetail(await api.request(`/v1/driver/jobs/${encodeURIComponent(id)}`)).job,
    key,
    60_000,
  );
  const earnings = usePolling(() => loadTripEarnings(api, id), key, 45_000);
  const back = () => (view === 'details' ? onBack() : setView(before[view]));
  useBack(back);
  return (
    <PastTripView
      view={view}
      header={header}
      trip={trip}
      earnings={earnings}
      onBack={back}
      onView={(next) => {
        setView(next);
        if (next === 'breakdown' && view === 'details') void earnings.refresh();
      }}
      onRetryTrip={() => void trip.refresh()}
      onRetryEarnings={() => void earnings.refresh()}
      onOpenLive={onOpenLive}
      onSupport={(topic) => onSupport(topic, id)}
    />
  );
}
