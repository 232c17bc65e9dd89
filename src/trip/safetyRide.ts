import { createShared } from '../core/bus';

/**
 * The ride for which a rider has the safety tools open. The app draws them, not the screen that opened them: they
 * stay when the ride starts, ends or is cancelled meanwhile.
 */
export const safetyRide = createShared<string | null>(null);
