import { positionTime } from '../../core/serviceTime';
import { lastPosition, type PhonePosition, readPosition } from '../../platform/location';

const oldest = 90_000;
const roughest = 150;

export type Place = { lat: number; lng: number; recorded_at: string };

/** The newest place that the phone knows of. Nobody waits for it: whoever needs one takes what is there. */
export function createWhereabouts() {
  let newest: PhonePosition | null = null;
  let keptAt = 0;
  const keep = (found: PhonePosition | null) => {
    const good = found && found.accuracy !== null && found.accuracy <= roughest;
    const takenAt = found ? positionTime(found.takenAt) : 0;
    if (good && takenAt >= (newest?.takenAt ?? 0)) {
      newest = { ...found, takenAt };
      keptAt = Date.now();
    }
    return good;
  };
  return {
    /** Ends once the phone has said where it was last; where it doesn't know, it goes on to find out. */
    async look(): Promise<void> {
      try {
        if (!keep(await lastPosition(oldest, roughest)))
          void readPosition({ quietly: true }).then(keep, () => undefined);
      } catch {
        // The app may not see where the phone is. In an emergency, nobody is asked to allow it.
      }
    },
    /** With a limit, nothing that was found longer ago than that. */
    get(maxAge = Number.POSITIVE_INFINITY): Place | null {
      if (!newest || Date.now() - keptAt > maxAge) return null;
      return { lat: newest.lat, lng: newest.lng, recorded_at: new Date(newest.takenAt).toISOString() };
    },
    /** What was known before may be far from here. */
    forget() {
      newest = null;
    },
  };
}
export type Whereabouts = ReturnType<typeof createWhereabouts>;
