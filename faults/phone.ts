import { ApiClient } from '../src/core/apiClient.ts';
import { type LocalStore, localStore } from '../src/core/localStore.ts';
import type { Session } from '../src/core/session.ts';
import { call, type LineFault, serviceAddress } from './service.ts';

/** How a write of the phone's store goes: refused, or done although it reports a failure. */
export type StoreFault = 'refused' | 'done yet refused';

/** What goes wrong next, in the order of the calls and writes. "fine" lets one pass. */
export type Trouble = {
  line: (LineFault | 'fine')[];
  store: (StoreFault | 'fine')[];
  /** The app ends once it has waited so many times more. */
  killIn: number;
};

export const noTrouble = (): Trouble => ({ line: [], store: [], killIn: Number.POSITIVE_INFINITY });

/** One phone: its store outlives the app, which may end whenever it waits for something. */
export function createPhone() {
  const saved = new Map<string, string>();
  const phone = { saved, trouble: noTrouble(), start };

  function start() {
    let isRunning = true;
    /**
     * An app that has ended reaches nothing any more. It can't just be left waiting: the next one, which is new on a
     * phone, shares its modules here, and would wait in their queues behind it.
     */
    async function waitFor<T>(work: () => Promise<T>): Promise<T> {
      if (hasEnded()) throw new Error('The app has ended.');
      let outcome: () => T;
      try {
        const value = await work();
        outcome = () => value;
      } catch (error) {
        outcome = () => {
          throw error;
        };
      }
      if (hasEnded()) throw new Error('The app has ended.');
      return outcome();
    }
    function hasEnded() {
      phone.trouble.killIn -= 1;
      if (phone.trouble.killIn < 0) isRunning = false;
      return !isRunning;
    }

    const store: LocalStore = {
      read: (key) => waitFor(async () => saved.get(key) ?? null),
      write: (key, value) =>
        waitFor(async () => {
          const fault = phone.trouble.store.shift();
          if (fault === 'refused') throw new Error('The store is locked.');
          if (value === null) saved.delete(key);
          else saved.set(key, value);
          if (fault === 'done yet refused') throw new Error('The store did not answer.');
        }),
    };
    // Pages that aren't given a store take this one.
    Object.assign(localStore, store);
    const sessions = {
      get: async () => JSON.parse((await store.read('session')) ?? 'null') as Session | null,
      set: (session: Session | null) => store.write('session', session && JSON.stringify(session)),
    };
    const reach = ((url: string, options: RequestInit) =>
      waitFor(() => call(url, options, phone.trouble.line.shift()))) as typeof fetch;
    // Photos and documents are sent without the client.
    Object.assign(globalThis, { fetch: reach });
    const api = new ApiClient(serviceAddress, sessions, reach);
    return {
      api,
      store,
      isRunning: () => isRunning,
      end() {
        isRunning = false;
      },
    };
  }
  return phone;
}
export type Phone = ReturnType<typeof createPhone>;
export type Running = ReturnType<Phone['start']>;
