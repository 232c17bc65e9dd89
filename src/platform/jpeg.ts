import { ImageManipulator, type ImageRef } from 'expo-image-manipulator';
import type { Picture } from './picture';
import { deleteOwnFile, savePicture } from './savePicture';

/**
 * A photo of any format as an upright JPEG, no side longer than `longest` and without what the phone wrote into it,
 * such as the place. The app's own copy of the file is gone afterwards. `quality` goes from 0 to 1.
 */
export async function readJpeg(uri: string, longest: number, quality: number): Promise<Picture> {
  let image: ImageRef | undefined;
  try {
    // The limits shrink it while it is read: whole, it could take more memory than the phone has.
    image = await ImageManipulator.manipulate(uri, { maxWidth: longest, maxHeight: longest }).renderAsync();
    return await savePicture(image, quality);
  } finally {
    image?.release();
    deleteOwnFile(uri);
  }
}
