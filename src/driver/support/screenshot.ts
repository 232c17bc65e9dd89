import { pickPhoto, shrinkPhoto } from '../../platform/files/localFiles';
import type { Picture } from '../../platform/files/picture';
import { readPicture } from '../../platform/files/readPicture';

/** In characters: as text, a picture takes a third more than its own size. */
const mostSent = 790_000;
/** Still readable, where the usual size is too much to send. */
const smaller = 1280;

export const tooLarge = 'The image is too large. Choose a smaller screenshot.';

/** A picture from the phone's library, as small as it has to be; null when none was chosen. */
export async function pickScreenshot(): Promise<Picture | null> {
  let photo = await pickPhoto();
  if (!photo) return null;
  if (photo.size > (mostSent * 3) / 4) photo = await shrinkPhoto(photo.uri, photo.fileName, smaller);
  const picture = await readPicture(photo);
  if (!picture.base64 || picture.base64.length > mostSent) throw new Error(tooLarge);
  return picture;
}
