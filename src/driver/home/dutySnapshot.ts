import * as v from 'valibot';
import { itemsOf, listOf, readAnswer, text } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { type JobPage, jobPageSchema } from '../../core/jobPage';
import { type DriverDuty, loadDriverDuty } from '../../device/driverDuty';
import { type Offer, offerSchema } from './offer';

const shareOfferSchema = v.looseObject({ id: v.string(), expires_at: v.string() });
/** A call to drive several riders in one journey. */
export type ShareOffer = v.InferOutput<typeof shareOfferSchema>;

const shareJourneySchema = v.looseObject({ id: v.string(), journey_status: text });
/** A journey with several riders that the driver is on. */
export type RideShareJourney = v.InferOutput<typeof shareJourneySchema>;

/** The driver's state, read as one. */
export type DutySnapshot = DriverDuty & {
  wallet: Answer;
  offers: Offer[];
  /** The latest trips */
  recent: JobPage;
  shareOffers: ShareOffer[];
  shareJourney: RideShareJourney | null;
};

// No list at all must not pass for a quiet moment: nobody would learn why no offers come.
const offersSchema = v.looseObject({ offers: v.pipe(v.array(v.unknown()), itemsOf(offerSchema)) });
const shareOffersSchema = v.looseObject({ offers: listOf(shareOfferSchema) });
const journeySchema = v.looseObject({ journey: v.nullish(shareJourneySchema, null) });

export const tripsPath = '/v1/driver/jobs?scope=recent&limit=25';

/** Gives the reader of snapshots for one driver. Shared rides may fail to come without holding up the rest. */
export function dutyReader(api: ApiClient): () => Promise<DutySnapshot> {
  // A journey goes on until the backend says otherwise, also while nobody hears from it.
  let journey: RideShareJourney | null = null;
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
          journey = readAnswer(journeySchema, answer).journey;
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
