/** A photo as the phone's camera gives it to the app. */
export type Picture = {
  /** Where it can be shown from while the app runs. */
  uri: string;
  base64: string;
  mimeType: 'image/jpeg';
};

/** Enough for a face on any screen, and sent in seconds on a slow line. */
export const longestSide = 1280;
