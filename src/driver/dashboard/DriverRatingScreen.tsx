/*
 * Reads the rating details whenever the screen becomes visible, and switches between the rating
 * page and the two pages opened from it. The rating view stays mounted and is merely told whether
 * to show, while the other two mount on demand.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useReading } from '../../core/useReading';
import { useBack } from '../../ui/layers/useBack';
import type { Tab } from '../../ui/page/TabBar';
import { AboutRating, type RatingPage, RatingView, VehicleFeedback } from './RatingView';
import { type DriverRatingDetails, loadRatingDetails } from './ratingDetails';

type Props = {
  api: Pick<ApiClient, 'request'>;
  /** It is what the driver sees. */
  visible: boolean;
  onClose: () => void;
  onCompliments: () => void;
  onSupport: () => void;
  onTab: (tab: Tab) => void;
};

/** What riders think of the driver. It keeps its place while it is closed. */
export function DriverRatingScreen({ api, visible, onClose, onTab, ...rows }: Props) {
  const [page, setPage] = useState<RatingPage>('rating');
  // On 'error' the rating view gets null whatever `data` holds; the vehicle page reads `data`
  // directly.
  const { data, state, read } = useReading<DriverRatingDetails | null>(null, 'loading');
  const load = () => void read(() => loadRatingDetails(api));
  const [wasVisible, setWasVisible] = useState(visible);
  // Comparing during render puts a reopened screen back on 'rating' before it is painted. An
  // effect would run after the old page had been drawn.
  if (wasVisible !== visible) {
    setWasVisible(visible);
    if (visible) setPage('rating');
  }
  // The effect event sees the latest `api` without being a dependency, so only a change of
  // `visible` starts a read here.
  const open = useEffectEvent(load);
  useEffect(() => {
    if (visible) open();
  }, [visible]);

  // Steps back to the rating page first, and closes from there.
  const back = () => (page === 'rating' ? onClose() : setPage('rating'));
  useBack(back);

  const frame = { onBack: back, onTab };
  return (
    <>
      <RatingView
        {...frame}
        {...rows}
        shown={page === 'rating'}
        details={state === 'error' ? null : data}
        state={state}
        onRetry={load}
        onPage={setPage}
      />
      {page === 'about' ? <AboutRating {...frame} /> : null}
      {page === 'vehicle' ? <VehicleFeedback {...frame} vehicle={data?.vehicle} /> : null}
    </>
  );
}
