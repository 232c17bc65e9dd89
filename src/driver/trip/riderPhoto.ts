import * as v from 'valibot';
import { time, uuid } from '../../core/answers';
import { ApiError } from '../../core/apiError';
import { isOwnPhoto } from '../../core/photoAddress';

const photoSchema = v.variant('status', [
  v.looseObject({
    status: v.literal('SAVED'),
    capture_id: uuid,
    url: v.pipe(
      v.string(),
      v.maxLength(8192),
      v.check((url) => isOwnPhoto(url)),
    ),
    expires_at: time,
  }),
  v.looseObject({ status: v.picklist(['MISSING', 'REJECTED']), url: v.null(), expires_at: v.null() }),
]);
const answerSchema = v.looseObject({ ok: v.literal(true), job_id: v.string(), photo: photoSchema });
export type RiderProfilePhoto = v.InferOutput<typeof answerSchema>;

/** The photo of the rider of this job. A wrong face is worse than none, so one odd field refuses the answer. */
export function driverRiderPhoto(answer: unknown, jobId: string): RiderProfilePhoto {
  const read = v.safeParse(answerSchema, answer);
  if (!read.success || read.output.job_id !== jobId) throw new ApiError('RIDER_PHOTO_UNAVAILABLE', 503);
  return read.output;
}

/** Whether the photo's address is still good for a few seconds. */
export const riderPhotoVisible = (answer: RiderProfilePhoto | undefined, now: number): boolean =>
  answer?.photo.status === 'SAVED' && Date.parse(answer.photo.expires_at) - now > 5000;
