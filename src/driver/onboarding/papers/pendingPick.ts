import { readLocalValue, writeLocalValue } from '../../../core/localStore';
import { deleteFile, interruptedPhoto } from '../../../platform/files/localFiles';
import type { OnboardingStep } from '../steps';

/** Holds the view whose photo is being picked from the library, until one has arrived. */
export const PENDING_VEHICLE_PHOTO_KEY = 'vuro_driver_pending_vehicle_photo_pick_v1';

export const photoViews = ['FRONT', 'REAR', 'LEFT_SIDE', 'RIGHT_SIDE'] as const;
export type PhotoView = (typeof photoViews)[number];
export const isPhotoView = (value: unknown): value is PhotoView => photoViews.includes(value as PhotoView);

/** Holds who was choosing a file, and in which step: Android may end the app while its picker is open. */
const pickKey = 'vuro.driver.onboarding.pick.v1';
export type Place = { owner: string; step: OnboardingStep };

export async function whilePicking<T>(place: Place, pick: () => Promise<T>): Promise<T> {
  await writeLocalValue(pickKey, JSON.stringify(place)).catch(() => undefined);
  try {
    return await pick();
  } finally {
    void writeLocalValue(pickKey, null).catch(() => undefined);
  }
}

/**
 * Where this driver was choosing a file when the app ended, or null; `lost` when it has to be chosen again. What
 * another driver left on this phone is thrown away.
 */
export async function interruptedPick(
  owner: string,
): Promise<{ step: OnboardingStep; lost: boolean } | null> {
  const [view, saved] = await Promise.all([
    readLocalValue(PENDING_VEHICLE_PHOTO_KEY),
    readLocalValue(pickKey),
  ]);
  const place: Place | null = saved && JSON.parse(saved);
  if (place) await writeLocalValue(pickKey, null);
  const photo = await interruptedPhoto();
  const others = place !== null && place.owner !== owner;
  if (photo && (others || !isPhotoView(view))) {
    deleteFile(photo.uri);
    await interruptedPhoto({ take: true });
  }
  if (others) {
    await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, null);
    return null;
  }
  if (isPhotoView(view)) return { step: 'VEHICLE', lost: place !== null && !photo };
  return place && { step: place.step, lost: true };
}
