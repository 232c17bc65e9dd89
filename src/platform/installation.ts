import { File, Paths } from 'expo-file-system';

const mark = () => new File(Paths.document, 'installed');

/**
 * True from the first start after the app was installed until `endInstallation`; never where that can't be noted, on
 * a full phone say, for then every start would pass as the first.
 */
export function isNewInstallation(): boolean {
  try {
    const file = mark();
    if (!file.exists) file.create();
    return file.exists && file.size === 0;
  } catch {
    return false;
  }
}

/** Once everything that an earlier installation left behind is gone. */
export async function endInstallation(): Promise<void> {
  await mark().write('done');
}
