import { useEffect, useEffectEvent, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../../core/localStore';
import { useNewest } from '../../../core/useNewest';
import { chooseImageFile, takeInterruptedPhoto } from '../../files/choose';
import type { FileDesk, HeldFile } from '../../files/fileDesk';
import type { StepForm } from '../useStep';
import { isPhotoView, PENDING_VEHICLE_PHOTO_KEY, type PhotoView } from './pendingPick';

export type VehiclePhotos = Partial<Record<PhotoView, HeldFile>>;

/** The new photos of a vehicle, with the one that was being chosen when Android ended the app. */
export function useVehiclePhotos({ files, around }: StepForm) {
  const [photos, setPhotos] = useState<VehiclePhotos>({});
  const newest = useNewest();

  const resume = useEffectEvent(() => {
    resumedPhoto(files, newest.begin()).then(
      // One that was taken meanwhile is newer.
      (found) => setPhotos((now) => ({ ...found, ...now })),
      () => undefined,
    );
  });
  useEffect(() => resume(), []);

  return {
    photos,
    keepPhoto: (view: PhotoView, photo: HeldFile) => setPhotos((now) => ({ ...now, [view]: photo })),

    /** A photo from the phone's library. The phone notes which side it is for: Android may end the app meanwhile. */
    async pickPhoto(view: PhotoView): Promise<HeldFile | null> {
      await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, view).catch(() => undefined);
      // Forgotten also if the driver chose none: the next start would lead back to the vehicle for nothing.
      return chooseImageFile(files, view, around).finally(() =>
        writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, null).catch(() => undefined),
      );
    },
  };
}

async function resumedPhoto(files: FileDesk, open: () => boolean): Promise<VehiclePhotos> {
  const view = await readLocalValue(PENDING_VEHICLE_PHOTO_KEY);
  if (!isPhotoView(view)) return {};
  const photo = await takeInterruptedPhoto(files, view);
  if (!open()) return {};
  await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, null).catch(() => undefined);
  return photo ? { [view]: photo } : {};
}
