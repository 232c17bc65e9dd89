/*
 * Holds at most one replacement photo per driver, keyed by driver id, beside the photo in use.
 * submitPhoto puts it there, and the review either moves it to driver.photo or marks it rejected.
 * A rejected one stays until another is sent.
 */
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, table } from '../core/store.ts';
import { takeUpload } from '../core/uploads.ts';
import { reviewed } from '../reviews.ts';
import type { User } from '../world.ts';

type DisplayPhoto = {
  id: string;
  file: string;
  status: 'UPLOADED' | 'REJECTED';
  review_note: string | null;
  uploaded_at: string;
};

/** Photos that drivers sent to take the place of the approved one, which stays until then. */
const waiting = table<DisplayPhoto>('display photos');

export const newPhotoOf = (driver: Pick<User, 'id'>): DisplayPhoto | undefined => waiting.get(driver.id);

/** Sent again after a lost answer, it is the same photo. */
export function submitPhoto(driver: User, path: unknown): DisplayPhoto {
  const known = newPhotoOf(driver);
  if (known && path === `${driver.id}/${known.id}`) return known;
  const file = takeUpload(driver.id, path);
  if (!file) throw new Refusal(409, 'PROFILE_IMAGE_NOT_CONFIRMED');
  // The earlier file goes only after the new upload was taken, so a failed attempt loses nothing.
  if (known) dropFile(known.file);
  // The id is the path without the driver's prefix: for driver d1, 'd1/abc' gives 'abc'.
  const photo: DisplayPhoto = {
    id: String(path).slice(driver.id.length + 1),
    file,
    status: 'UPLOADED',
    review_note: null,
    uploaded_at: timestamp(),
  };
  waiting.set(driver.id, photo);
  return photo;
}

reviewed('DRIVER', 'PROFILE_PHOTO', (driver, approved, reason) => {
  const photo = newPhotoOf(driver);
  // Covers both no photo and one that was already rejected.
  if (photo?.status !== 'UPLOADED') throw new Refusal(404, 'DOCUMENT_NOT_FOUND');
  if (!approved) return void Object.assign(photo, { status: 'REJECTED', review_note: reason });
  driver.photo = { id: photo.id, file: photo.file };
  waiting.delete(driver.id);
});
