import { File, Paths } from 'expo-file-system';

/**
 * True once, at the first start after the app was installed; never where that can't be noted, on a full phone say,
 * for then every start would pass as the first.
 */
export function isNewInstallation(): boolean {
  try {
    const mark = new File(Paths.document, 'installed');
    if (mark.exists) return false;
    mark.create();
    return mark.exists;
  } catch {
    return false;
  }
}
