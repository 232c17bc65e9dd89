import { Platform } from 'react-native';

const folders = ['Camera', 'ImageManipulator', 'ImagePicker', 'DocumentPicker'];

/**
 * Deletes pictures and documents that are still there because the phone ended the app while it used them.
 * `keepInterrupted` spares the photo that a driver was picking just then: its page still takes it.
 */
export async function deleteLeftPictures(keepInterrupted: boolean): Promise<void> {
  if (Platform.OS === 'web') return;
  const [{ Directory, Paths }, { interruptedPhoto }] = await Promise.all([
    import('expo-file-system'),
    import('./localFiles'),
  ]);
  const wanted = (keepInterrupted && (await interruptedPhoto())?.uri) || '';
  for (const name of folders) {
    const folder = new Directory(Paths.cache, name);
    for (const file of folder.exists ? folder.list() : [])
      if (!wanted.endsWith(`/${file.name}`)) file.delete();
  }
}
