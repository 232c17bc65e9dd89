import type { Picture } from './picture';

type Source = HTMLVideoElement | ImageBitmap;
type Part = { left: number; top: number; width: number; height: number };

/** In the browser: a part of a photo or film as a JPEG, made smaller if a side is longer than `longest`. */
export function canvasPicture(source: Source, part: Part, longest: number, quality: number): Picture {
  const scale = Math.min(1, longest / Math.max(part.width, part.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(part.width * scale);
  canvas.height = Math.round(part.height * scale);
  canvas
    .getContext('2d')
    ?.drawImage(source, part.left, part.top, part.width, part.height, 0, 0, canvas.width, canvas.height);
  const uri = canvas.toDataURL('image/jpeg', quality);
  return { uri, base64: uri.slice(uri.indexOf(',') + 1), mimeType: 'image/jpeg' };
}
