import { interruptedPhoto, pickDocument, pickPhoto } from '../../platform/files/localFiles';
import type { LocalFile } from '../../platform/files/picture';
import type { FileDesk, HeldFile } from './fileDesk';

/** Goes around every picker: Android may end the app while one is open. */
export type Around = <T>(pick: () => Promise<T>) => Promise<T>;
export const justPick: Around = (pick) => pick();

async function keep(
  files: FileDesk,
  place: string,
  arriving: Promise<LocalFile | null>,
  unnamed: string,
): Promise<HeldFile | null> {
  const file = await files.hold(
    place,
    arriving.catch(() => {
      throw new Error('UPLOAD_REQUEST_INVALID');
    }),
  );
  if (!file) return null;
  return { ...file, fileName: file.fileName || unnamed };
}

/** A PDF or an image from the phone's files, for one place of a form; null when none was chosen. */
export const chooseFile = (files: FileDesk, place: string, around = justPick) =>
  keep(files, place, around(pickDocument), `upload-${Date.now()}`);

/** A photo from the phone's library. */
export const chooseImageFile = (files: FileDesk, place: string, around = justPick, of = 'vehicle') =>
  keep(files, place, around(pickPhoto), unnamedPhoto(of));

/** The photo that the driver was picking from the library when Android ended the app, if it was saved. */
export const takeInterruptedPhoto = (files: FileDesk, place: string) =>
  keep(files, place, interruptedPhoto({ take: true }), unnamedPhoto());

export const unnamedPhoto = (of = 'vehicle') => `${of}-photo-${Date.now()}.jpg`;

/** For a stored file of which nothing else says what it is. */
export function mimeFromName(fileName: string): string {
  const [, ending = ''] = /\.(pdf|png|heic|heif)$/.exec(fileName.toLowerCase()) ?? [];
  if (!ending) return 'image/jpeg';
  return ending === 'pdf' ? 'application/pdf' : `image/${ending}`;
}
