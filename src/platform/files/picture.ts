/** A photo as the phone's camera gives it to the app. */
export type Picture = {
  /** Where it can be shown from while the app runs. */
  uri: string;
  base64: string;
  mimeType: 'image/jpeg';
};

/** Enough for a face on any screen, and sent in seconds on a slow line. */
export const longestSide = 1280;

/** Enough to read the small print of a page. */
export const longestPage = 2400;

/** A document or a photo as the app holds it until it is sent: a file in its cache, never in memory as a whole. */
export type LocalFile = {
  uri: string;
  fileName: string;
  /** What the file really is, whatever its name says. */
  mimeType: string;
  /** In bytes. */
  size: number;
};

/** How much of a file has to be looked at: some scanners write other things before the PDF begins. */
export const provingBytes = 1024;

/** What the first bytes of a file that is no picture prove it to be. */
export const provenType = (bytes: Uint8Array): string =>
  String.fromCharCode(...bytes).includes('%PDF-') ? 'application/pdf' : 'application/octet-stream';

/** How a file's way can be watched, and ended. */
export type SendOptions = {
  signal: AbortSignal;
  /** Told now and then how many bytes have been sent. */
  onMoved: (bytes: number) => void;
};
