import type { HeldFile } from './fileDesk';

const images = ['image/jpeg', 'image/png', 'image/heic', 'image/heif'];
export const mostBytes = 20_971_520;

export const isImage = ({ mimeType }: HeldFile) => images.includes(mimeType);
/** A photo has to be an image; everything else may be a PDF as well. */
export const isAccepted = (file: HeldFile, photo = false) =>
  isImage(file) || (!photo && file.mimeType === 'application/pdf');

export const isTooLarge = ({ size = 0 }: HeldFile, most = mostBytes) => size > most;
