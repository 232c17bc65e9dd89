import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useClockValue } from '../../core/useClock';
import { usePolling } from '../../core/usePolling';
import { RideMap } from '../../maps/RideMap';
import { Layer } from '../../ui/layers/Layer';
import { useTopLevel } from '../../ui/layers/useTopLevel';
import { CourierOffer } from './CourierOffer';
import { DriverOfferView } from './DriverOfferView';
import type { Offer } from './offer';
import { belongsTo, offerMapSchema, offerPicture } from './offerMap';
import { secondsLeft, shareLeft } from './offerRules';
import { useRing } from './useRing';

type Props = {
  api: ApiClient;
  offer: Offer;
  /** Whether the phone calls the driver. */
  rings: boolean;
  /** Which answer is on its way. */
  answering: 'accept' | 'decline' | undefined;
  disabled: boolean;
  acceptDisabled: boolean;
  error: string;
  /** What is still to be collected in cash for the last trip, in cents. */
  cash: number;
  onAccept: () => void;
  onDecline: () => void;
  /** Puts the offer aside without an answer. */
  onHide: () => void;
};

/** Asks the driver to take one trip, for as long as it can be had. */
export const DriverOffer = (props: Props) => (
  <Layer level="offer" label="New trip request" onClose={props.onHide}>
    <OpenOffer {...props} />
  </Layer>
);

function OpenOffer({ api, offer, rings, onAccept, onDecline, ...rest }: Props) {
  const [heard, setHeard] = useState(false);
  // No ringing for a driver who is calling for help, or has no connection: they can't answer.
  const onTop = useTopLevel() === 'offer';
  useRing(rings && !heard && onTop);

  const poll = usePolling(
    async () =>
      readAnswer(offerMapSchema, await api.request(`/v1/driver/offers/${encodeURIComponent(offer.id)}/map`)),
    offer.id,
    15_000,
  );
  const map = poll.error ? null : (poll.data ?? null);
  const current = useClockValue((now) => map !== null && belongsTo(map, offer, now));
  const picture = offerPicture(offer, current ? map : null);
  const left = useClockValue((now) => secondsLeft(offer, now));
  const share = useClockValue((now) => shareLeft(offer, now));

  const answer = (act: () => void) => () => {
    setHeard(true);
    act();
  };
  const frame = {
    ...rest,
    offer,
    secondsLeft: left,
    shareLeft: share,
    map: (height: number) => <RideMap {...picture} height={height} fullBleed />,
    onAccept: answer(onAccept),
    onDecline: answer(onDecline),
  };
  return offer.trip.service_code === 'SEND' ? (
    <CourierOffer {...frame} api={api} destination={current ? map?.destination?.address : null} />
  ) : (
    <DriverOfferView {...frame} />
  );
}
