import { createContext } from 'react';

/**
 * True on a page that waits, hidden, until it is shown again. It stays as it was and finishes what it is doing, but its
 * polls ask nothing, its camera is off, and what it opened above the screen hides with it.
 */
export const RestingContext = createContext(false);
