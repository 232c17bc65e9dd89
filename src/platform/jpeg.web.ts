import { canvasPicture } from './canvasPicture';
import type { Picture } from './picture';

export async function readJpeg(uri: string, longest: number, quality: number): Promise<Picture> {
  const image = await createImageBitmap(await (await fetch(uri)).blob());
  return canvasPicture(
    image,
    { left: 0, top: 0, width: image.width, height: image.height },
    longest,
    quality,
  );
}
