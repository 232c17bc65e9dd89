import { Directory, File, FileMode, Paths } from 'expo-file-system';
import { Platform } from 'react-native';
import { type LocalFile, longestPage, provenType, provingBytes, type SendOptions } from './picture';

/** One file of these kinds from the phone's; null when the person chose none. */
export async function pickDocument(types = ['application/pdf', 'image/*']): Promise<LocalFile | null> {
  const { getDocumentAsync } = await import('expo-document-picker');
  const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: false });
  const [picked] = assets ?? [];
  if (!picked) return null;
  const { uri, name, mimeType = '' } = picked;
  const folder = new Directory(Paths.cache, 'DocumentPicker');
  folder.create({ intermediates: true, idempotent: true });
  const copy = new File(folder, `${Date.now()}${/\.\w+$/.exec(name)?.[0] ?? ''}`);
  // An iPhone hands out a copy already; on Android it is the person's own document.
  await (Platform.OS === 'ios' ? new File(uri).move(copy) : new File(uri).copy(copy));
  if (mimeType.startsWith('image/') || /\.(jpe?g|png|webp|hei[cf])$/i.test(name))
    return shrinkPhoto(copy.uri, name);
  return { uri: copy.uri, fileName: name, mimeType: provenType(await beginningOf(copy)), size: copy.size };
}

async function beginningOf(file: File): Promise<Uint8Array> {
  const opened = file.open(FileMode.ReadOnly);
  try {
    return await opened.readBytes(provingBytes);
  } finally {
    opened.close();
  }
}

/** One photo from the phone's library. */
export async function pickPhoto(): Promise<LocalFile | null> {
  const { launchImageLibraryAsync } = await import('expo-image-picker');
  return firstPhoto(await launchImageLibraryAsync({ mediaTypes: ['images'], quality: 1, exif: false }));
}

type Picked = { assets?: readonly { uri: string; fileName?: string | null }[] | null };
const firstPhoto = ({ assets }: Picked) =>
  assets?.[0]?.uri ? shrinkPhoto(assets[0].uri, assets[0].fileName ?? '') : null;

let interrupted: Promise<LocalFile | null> | undefined;

/** The photo that was being picked when Android ended the app, until somebody takes it. */
export function interruptedPhoto({ take = false } = {}): Promise<LocalFile | null> {
  interrupted ??= lookForPhoto().catch(() => null);
  const found = interrupted;
  if (take) interrupted = Promise.resolve(null);
  return found;
}

async function lookForPhoto() {
  if (Platform.OS !== 'android') return null;
  const { getPendingResultAsync } = await import('expo-image-picker');
  const result = await getPendingResultAsync();
  return result && 'assets' in result ? firstPhoto(result) : null;
}

/**
 * A smaller JPEG in place of a photo in the cache. It is shrunk while it is read, so that it never lies in memory at
 * its full size, and loses what the camera wrote into it, such as where it was taken.
 */
export async function shrinkPhoto(uri: string, fileName: string, longest = longestPage): Promise<LocalFile> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const work = ImageManipulator.manipulate(uri, { maxWidth: longest, maxHeight: longest });
  try {
    const image = await work.renderAsync();
    const saved = await image
      .saveAsync({ compress: 0.8, format: SaveFormat.JPEG })
      .finally(() => image.release());
    return { uri: saved.uri, fileName, mimeType: 'image/jpeg', size: new File(saved.uri).size };
  } finally {
    work.release();
    deleteFile(uri);
  }
}

/** Deletes one of the app's own copies; never what belongs to the person. */
export function deleteFile(uri: string): void {
  if (!uri.startsWith(Paths.cache.uri)) return;
  const file = new File(uri);
  if (file.exists) file.delete();
}

/** Sends a file's bytes as they lie on the phone, and gives the answer's status. */
export async function sendFile(
  address: string,
  { uri }: Pick<LocalFile, 'uri'>,
  headers: Readonly<Record<string, string>>,
  { signal, onMoved }: SendOptions,
): Promise<number> {
  const task = new File(uri).createUploadTask(address, {
    httpMethod: 'PUT',
    headers: { ...headers },
    // In the background an iPhone would go on trying for days, and nobody would learn that it failed.
    sessionType: 'foreground',
    signal,
    onProgress: ({ bytesSent }) => onMoved(bytesSent),
  });
  const { status } = await task.uploadAsync();
  return signal.aborted ? 0 : status;
}
