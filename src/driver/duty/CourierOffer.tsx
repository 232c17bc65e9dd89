import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { usePolling, usePollValue } from '../../core/usePolling';
import { courierOfferReady } from '../../courier/access';
import { courierOfferDetailsSchema } from '../../courier/details';
import { useCourierAccess } from '../../courier/useCourierAccess';
import { CourierOfferView, type CourierOfferViewProps } from './CourierOfferView';

type Props = Omit<CourierOfferViewProps, 'parcel' | 'ready'> & { api: ApiClient };

/** A parcel on offer: it can be taken only by a driver who has just been told what it is and what it brings. */
export function CourierOffer({ api, ...view }: Props) {
  const { id } = view.offer;
  const access = useCourierAccess(api);
  const details = usePolling(
    async () =>
      readAnswer(
        courierOfferDetailsSchema,
        await api.request(`/v1/courier/driver/offers/${encodeURIComponent(id)}/details`),
      ),
    id,
    10_000,
  );
  const { data } = details;
  const fresh = usePollValue(details, ({ error, updatedAt }, now) => !error && now - updatedAt < 20_000);
  const ready = fresh && access.fresh && courierOfferReady(id, data, access.data);
  return <CourierOfferView {...view} parcel={data} ready={ready} />;
}
