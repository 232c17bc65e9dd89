import { deleteFile } from './localFiles';
import type { LocalFile, Picture } from './picture';

export async function readPicture({ uri }: LocalFile): Promise<Picture> {
  const blob = await (await fetch(uri)).blob();
  deleteFile(uri);
  const text = await new Promise<string>((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(String(reader.result));
    reader.onerror = () => fail(reader.error);
    reader.readAsDataURL(blob);
  });
  return { uri: text, base64: text.slice(text.indexOf(',') + 1), mimeType: 'image/jpeg' };
}
