import { Platform } from 'react-native';

/** Deletes pictures that the app could not delete any more because it was ended over them. */
export async function deleteLeftPictures(): Promise<void> {
  if (Platform.OS === 'web') return;
  const { Directory, Paths } = await import('expo-file-system');
  for (const name of ['Camera', 'ImageManipulator']) {
    const folder = new Directory(Paths.cache, name);
    if (folder.exists) folder.delete();
  }
}
