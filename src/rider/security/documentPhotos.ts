import type { LocalFile, Picture } from '../../platform/files/picture';

// Most riders are never asked for a document, so what reads files is loaded only for those who are.

export const takeIn = async (file: LocalFile): Promise<Picture> =>
  (await import('../../platform/files/readPicture')).readPicture(file);

/** A photo from the phone's library or from among its files; null when the rider chose none. */
export async function choosePhoto(from: 'photos' | 'files'): Promise<Picture | null> {
  const { pickDocument, pickPhoto } = await import('../../platform/files/localFiles');
  const file = await (from === 'photos' ? pickPhoto() : pickDocument(['image/*']));
  return file && takeIn(file);
}
