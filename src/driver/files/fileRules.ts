import type { HeldFile } from './fileDesk';

const images = ['image/jpeg', 'image/png', 'image/heic', 'image/heif'];
export const mostBytes = 20_971_520;

/** A photo has to be an image; everything else may be a PDF as well. */
export const isAccepted = ({ mimeType }: HeldFile, photo: boolean) =>
  images.includes(mimeType) || (!photo && mimeType === 'application/pdf');

export const isTooLarge = ({ size = 0 }: HeldFile, most = mostBytes) => size > most;
