import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useClockValue } from '../../core/useClock';
import { usePolling, usePollValue } from '../../core/usePolling';
import { DriverRiderPhotoView } from './DriverRiderPhotoView';
import { driverRiderPhoto, riderPhotoVisible } from './riderPhoto';

type Props = {
  api: ApiClient;
  jobId: string;
  riderName?: string | null;
  etaLabel?: string;
  pickup?: boolean;
  compact?: boolean;
};

/** Whom the driver looks out for. The photo's address is good for a short time only, so it is asked for anew. */
export function DriverRiderPhoto({ api, jobId, ...shown }: Props) {
  const poll = usePolling(
    async () => driverRiderPhoto(await api.request(`/v1/driver/jobs/${jobId}/rider-profile`), jobId),
    `${api.session?.user.id}:${jobId}`,
    25_000,
  );
  const { data, error } = poll;
  // A picture that didn't load is tried again with the next answer.
  const [failedAt, setFailedAt] = useState<number | null>(null);
  const fresh = useClockValue((now) => riderPhotoVisible(data, now));
  const failed = usePollValue(poll, ({ updatedAt }) => failedAt === updatedAt);
  const visible = fresh && !error && !failed;

  const state = () => {
    if (visible) return 'shown';
    if (!data && poll.loading) return 'loading';
    return data && !error && data.photo.status !== 'SAVED' ? 'missing' : 'failed';
  };
  // Its address is signed anew with every answer; as long as it is the same photo on show, it isn't loaded anew.
  const [kept, setKept] = useState<{ of: string; url: string } | null>(null);
  const photo = visible && data?.photo.status === 'SAVED' ? data.photo : null;
  if (photo?.capture_id !== kept?.of) setKept(photo && { of: photo.capture_id, url: photo.url });

  return (
    <DriverRiderPhotoView
      {...shown}
      state={state()}
      address={kept?.url}
      photo={data?.photo.status === 'SAVED' ? data.photo.capture_id : undefined}
      busy={poll.loading}
      onImageError={() => setFailedAt(poll.peek().updatedAt)}
      onRefresh={() => void poll.refresh()}
    />
  );
}
