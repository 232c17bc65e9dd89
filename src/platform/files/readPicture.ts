import { File } from 'expo-file-system';
import { deleteFile } from './localFiles';
import type { LocalFile, Picture } from './picture';

/** Takes a photo from the app's cache into its memory: nothing of it stays on the phone. */
export async function readPicture({ uri }: LocalFile): Promise<Picture> {
  try {
    const base64 = await new File(uri).base64();
    return { uri: `data:image/jpeg;base64,${base64}`, base64, mimeType: 'image/jpeg' };
  } finally {
    deleteFile(uri);
  }
}
