import type { Role } from '../core/buildConfig';
import { readLocalValue, writeLocalValue } from '../core/localStore';

const place = (role: Role) => `vuro.${role}.passed-check.v1`;

/** Whose account passed its last check on this phone: the home may open for them while the next one runs. */
export const passedCheck = (role: Role): Promise<string | null> =>
  readLocalValue(place(role)).catch(() => null);

export async function keepPassedCheck(role: Role, userId: string | null): Promise<void> {
  if (userId !== (await passedCheck(role))) await writeLocalValue(place(role), userId);
}
