import { type LocalFile, longestPage, provenType, provingBytes, type SendOptions } from './picture';

export const pickDocument = (types = ['application/pdf', 'image/*']) => pick(types.join());
export const pickPhoto = () => pick('image/*');

/** Browsers end no app while it waits for a file. */
export const interruptedPhoto = async (_options?: { take?: boolean }): Promise<LocalFile | null> => null;

async function pick(accept: string): Promise<LocalFile | null> {
  const file = await choose(accept);
  if (!file) return null;
  const uri = URL.createObjectURL(file);
  if (file.type.startsWith('image/')) return shrinkPhoto(uri, file.name);
  const beginning = new Uint8Array(await file.slice(0, provingBytes).arrayBuffer());
  return { uri, fileName: file.name, mimeType: provenType(beginning), size: file.size };
}

const choose = (accept: string) =>
  new Promise<File | null>((done) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept });
    input.onchange = () => done(input.files?.[0] ?? null);
    input.oncancel = () => done(null);
    input.click();
  });

export async function shrinkPhoto(uri: string, fileName: string, longest = longestPage): Promise<LocalFile> {
  try {
    const photo = await createImageBitmap(await (await fetch(uri)).blob());
    const scale = Math.min(1, longest / Math.max(photo.width, photo.height));
    const canvas = new OffscreenCanvas(Math.round(photo.width * scale), Math.round(photo.height * scale));
    canvas.getContext('2d')?.drawImage(photo, 0, 0, canvas.width, canvas.height);
    photo.close();
    const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.8 });
    return { uri: URL.createObjectURL(blob), fileName, mimeType: 'image/jpeg', size: blob.size };
  } finally {
    deleteFile(uri);
  }
}

export const deleteFile = (uri: string): void => URL.revokeObjectURL(uri);

export async function sendFile(
  address: string,
  { uri }: Pick<LocalFile, 'uri'>,
  headers: Readonly<Record<string, string>>,
  { signal, onMoved }: SendOptions,
): Promise<number> {
  const body = await (await fetch(uri)).blob();
  // Unlike `fetch`, this tells how much has been sent.
  const call = new XMLHttpRequest();
  call.open('PUT', address);
  for (const [name, value] of Object.entries(headers)) call.setRequestHeader(name, value);
  call.upload.onprogress = ({ loaded }) => onMoved(loaded);
  signal.addEventListener('abort', () => call.abort());
  return new Promise((done) => {
    // Also when no answer came: then the status is 0.
    call.onloadend = () => done(call.status);
    if (signal.aborted) done(0);
    else call.send(body);
  });
}
