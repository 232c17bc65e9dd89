import * as v from 'valibot';
import { itemsOf, listOf, readAnswer } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { type JobPage, jobPageSchema } from '../../core/records/jobPage';
import { type DriverDuty, loadDriverDuty } from '../../device/driverDuty';
import type { SharedJourney } from '../../trip/sharedJourney';
import { journeyAnswer } from '../share/journeyAnswer';
import { type ShareOffer, shareOfferSchema } from '../share/shareOffer';
import { type Offer, offerSchema } from './offer';

/** The driver's state, read as one. */
export type DutySnapshot = DriverDuty & {
  wallet: Answer;
  offers: Offer[];
  /** The latest trips */
  recent: JobPage;
  shareOffers: ShareOffer[];
  /** The journey with several riders that the driver is on */
  shareJourney: SharedJourney | null;
};

// No list at all must not pass for a quiet moment: nobody would learn why no offers come.
const offersSchema = v.looseObject({ offers: v.pipe(v.array(v.unknown()), itemsOf(offerSchema)) });
const shareOffersSchema = v.looseObject({ offers: listOf(shareOfferSchema) });

export const tripsPath = '/v1/driver/jobs?scope=recent&limit=25';

/** Gives the reader of snapshots for one driver. Shared rides may fail to come without holding up the rest. */
export function dutyReader(api: ApiClient): () => Promise<DutySnapshot> {
  // A journey goes on until the backend says otherwise, also while nobody hears from it.
  let journey: SharedJourney | null = null;
  return async () => {
    const [duty, wallet, offers, recent, shareOffers] = await Promise.all([
      loadDriverDuty(api),
      // No screen needs it, so nobody is kept from their trip when it fails.
      api.request('/v1/driver/wallet').catch(() => ({})),
      api.request('/v1/driver/offers'),
      api.request(tripsPath),
      api.request('/v1/driver/ride-share/offers').catch(() => ({})),
      api
        .request('/v1/driver/ride-share/journeys/active')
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
