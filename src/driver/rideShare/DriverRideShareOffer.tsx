import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import { useAction } from '../../core/useAction';
import { reportPosition } from '../../trip/reportPosition';
import type { SharedJourney } from '../../trip/sharedJourney';
import { Layer } from '../../ui/layers/Layer';
import { journeyAnswer } from './journeyAnswer';
import { ShareOfferView } from './ShareOfferView';
import type { ShareOffer } from './shareOffer';

type Props = {
  api: ApiClient;
  offer: ShareOffer;
  disabled: boolean;
  error: string;
  /** What is still to be collected in cash for the last trip, in cents. */
  cash?: number;
  onClose: () => void;
  onAccepted: (journey: SharedJourney) => void;
  onDeclined: () => void;
  /** The driver has accepted, and didn't get the ride. */
  onMissed?: (why: string) => void;
};

/** Asks the driver to take several riders who go the same way. */
export function DriverRideShareOffer({ api, offer, disabled, error, cash, onClose, ...on }: Props) {
  const action = useAction();
  const [answering, setAnswering] = useState<'accept' | 'decline'>();
  const path = `/v1/driver/ride-share/offers/${encodeURIComponent(offer.id)}`;
  const take = async () => {
    await reportPosition(api);
    const answer = await api.request(`${path}/accept`, 'POST', {});
    let { journey } = readAnswer(journeyAnswer, answer);
    if (!journey && answer.driver_reserved === true) {
      const group = encodeURIComponent(offer.group_id ?? '');
      const made = await api.request(`/v1/ride-share/groups/${group}/journey`, 'POST', {});
      journey = readAnswer(journeyAnswer, made).journey;
    }
    if (!journey) {
      throw new Error(
        'The Driver reservation was accepted, but the shared journey could not be recovered. Refresh duty before continuing.',
      );
    }
    return journey;
  };
  // The offer may close before the backend has answered. The driver hears all the same whether they got the ride.
  const accept = () =>
    action.run(async () => {
      setAnswering('accept');
      const journey = await take().catch((failure) => {
        on.onMissed?.(errorMessage(failure));
        throw failure;
      });
      on.onAccepted(journey);
    });
  const decline = () =>
    action.run(async () => {
      setAnswering('decline');
      await api.request(`${path}/decline`, 'POST', {});
      on.onDeclined();
    });
  return (
    <Layer level="offer" label="Shared ride request" onClose={onClose}>
      <ShareOfferView
        offer={offer}
        cash={cash}
        error={error || action.error}
        answering={action.busy ? answering : undefined}
        disabled={disabled || action.busy}
        onClose={onClose}
        onAccept={accept}
        onDecline={decline}
      />
    </Layer>
  );
}
