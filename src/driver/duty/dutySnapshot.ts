import * as v from 'valibot';
import { itemsOf, listOf, readAnswer } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { type JobPage, jobPageSchema } from '../../core/records/jobPage';
import { type DriverDuty, loadDriverDuty } from '../../device/driverDuty';
import { hasEnded, type SharedJourney } from '../../trip/sharedJourney';
import { journeyAnswer } from '../rideShare/journeyAnswer';
import { type ShareOffer, shareOfferSchema } from '../rideShare/shareOffer';
import { dutyCalls } from './dutyCalls';
import { type Offer, offerSchema } from './offer';

/** The driver's state, read as one. */
export type DutySnapshot = DriverDuty & {
  wallet: Answer;
  offers: Offer[];
  /** The latest trips */
  recent: JobPage;
  shareOffers: ShareOffer[];
  /** The journey with several riders that the driver is on, or whose fares are still to be locked */
  shareJourney: SharedJourney | null;
};

/** The shared ride that still has somebody to pick up or to bring to where they go. */
export const drivenTogether = ({ shareJourney }: Pick<DutySnapshot, 'shareJourney'>) =>
  shareJourney && !hasEnded(shareJourney) ? shareJourney : null;

// An answer without a list has to fail. Taken for "no offers now", it would leave the driver waiting in vain.
const offersSchema = v.looseObject({ offers: v.pipe(v.array(v.unknown()), itemsOf(offerSchema)) });
const shareOffersSchema = v.looseObject({ offers: listOf(shareOfferSchema) });

/** Gives the reader of snapshots for one driver. Shared rides may fail to come without holding up the rest. */
export function dutyReader(api: ApiClient): () => Promise<DutySnapshot> {
  // While the backend can't be asked about the shared ride, the driver stays on the one that was known.
  let journey: SharedJourney | null = null;
  return async () => {
    const [duty, wallet, offers, recent, shareOffers] = await Promise.all([
      loadDriverDuty(api),
      // No screen needs it, so nobody is kept from their trip when it fails.
      api.request(dutyCalls.wallet).catch(() => ({})),
      api.request(dutyCalls.offers),
      api.request(dutyCalls.recent),
      api.request(dutyCalls.shareOffers).catch(() => ({})),
      api
        .request(dutyCalls.journey)
        .then((answer) => {
          journey = readAnswer(journeyAnswer, answer).journey;
        })
        .catch(() => undefined),
    ]);
    return {
      ...duty,
      wallet,
      offers: readAnswer(offersSchema, offers).offers,
      recent: readAnswer(jobPageSchema, recent),
      shareOffers: readAnswer(shareOffersSchema, shareOffers).offers,
      shareJourney: journey,
    };
  };
}
