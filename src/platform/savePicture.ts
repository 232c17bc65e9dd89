import { File, Paths } from 'expo-file-system';
import { type ImageRef, SaveFormat } from 'expo-image-manipulator';
import type { Picture } from './picture';

/** Takes an image into the app's memory, and leaves no file of it on the phone. `quality` goes from 0 to 1. */
export async function savePicture(image: ImageRef, quality: number): Promise<Picture> {
  const options = { base64: true, compress: quality, format: SaveFormat.JPEG };
  const { uri, base64 } = await image.saveAsync(options);
  deleteOwnFile(uri);
  if (!base64) throw new Error('The picture is empty.');
  return { uri: `data:image/jpeg;base64,${base64}`, base64, mimeType: 'image/jpeg' };
}

/** Deletes a copy that was made for the app. What lies elsewhere on the phone is its owner's only one. */
export function deleteOwnFile(uri: string) {
  if (!uri.startsWith(Paths.cache.uri)) return;
  const file = new File(uri);
  if (file.exists) file.delete();
}
