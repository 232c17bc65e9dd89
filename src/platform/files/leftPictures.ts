import { Platform } from 'react-native';

const folders = ['Camera', 'ImageManipulator', 'ImagePicker', 'DocumentPicker'];

/**
 * Deletes pictures and documents that the app could not delete any more because it was ended over them. Some apps still
 * take the one that Android kept from arriving.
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
