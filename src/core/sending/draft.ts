import * as v from 'valibot';
import { localStore } from '../localStore';
import { createQueue } from '../queue';

/** Where a form is kept that isn't sent yet; saving null deletes it. */
export type DraftStore<D> = {
  draft(): Promise<D | null>;
  saveDraft(draft: D | null): Promise<void>;
};

/**
 * A record that can't be used is deleted: it is only a form, and mustn't keep its page closed at the next visit. One that
 * the phone can't read for the moment stays.
 */
export function draftStore<S extends v.GenericSchema>(
  key: string,
  schema: S,
  invalid: string,
  store = localStore,
): DraftStore<v.InferOutput<S>> {
  return {
    async draft() {
      const saved = await store.read(key);
      if (!saved) return null;
      const draft = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), saved);
      if (draft.success) return draft.output;
      await store.write(key, null).catch(() => undefined);
      throw new Error(invalid);
    },
    saveDraft: (draft) => store.write(key, draft && JSON.stringify(draft)),
  };
}

/** Saves a draft at each change, one after another. Before the form is sent, its page waits for the `last` of them. */
export function createDraftWrites() {
  const inTurn = createQueue();
  let last: Promise<void> = Promise.resolve();
  return {
    write(save: () => Promise<void>) {
      last = inTurn(save);
      return last;
    },
    /** Fails if the last write did. */
    last: () => last,
  };
}
