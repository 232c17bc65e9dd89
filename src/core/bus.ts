type Listener<T> = (value: T) => void;

/** Tells everyone who listens, in the order in which they came; each listener counts once. */
export function createBus<T = void>() {
  const listeners = new Set<Listener<T>>();
  return {
    subscribe(listener: Listener<T>) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    tell(value: T) {
      for (const listener of [...listeners]) listener(value);
    },
  };
}

/** One value for the whole app, whose listeners hear only of changes. */
export function createShared<T>(initial: T) {
  const bus = createBus<T>();
  let value = initial;
  return {
    get: () => value,
    set(next: T) {
      if (Object.is(next, value)) return;
      value = next;
      bus.tell(next);
    },
    subscribe: bus.subscribe,
  };
}
