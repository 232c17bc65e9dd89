import { takeUpload } from './core/uploads.ts';
import type { User } from './world.ts';

/** A confirmed upload stays the driver's photo, however often the app asks. */
export function keepSelfie(user: User, path: unknown): boolean {
  const file = takeUpload(user.id, path);
  if (file) user.photo = { id: String(path).slice(user.id.length + 1), file };
  return file !== undefined || (user.photo !== null && path === `${user.id}/${user.photo.id}`);
}
