import type * as v from 'valibot';
import { readAnswer } from '../answers';
import { localStore } from '../localStore';
import { createQueue } from '../queue';

/** Where a form is kept that isn't sent yet; saving null deletes it. */
export type DraftStore<D> = {
  draft(): Promise<D | null>;
  saveDraft(draft: D | null): Promise<void>;
};

/** A record that the schema refuses stays where it is. */
export function draftStore<S extends v.GenericSchema>(
  key: string,
  schema: S,
  invalid: string,
  store = localStore,
): DraftStore<v.InferOutput<S>> {
  return {
    async draft() {
      const saved = await store.read(key);
      return saved ? readAnswer(schema, JSON.parse(saved), () => new Error(invalid)) : null;
    },
    saveDraft: (draft) => store.write(key, draft && JSON.stringify(draft)),
  };
}

/** The writes of a draft, one after another. What follows from the draft first waits for the last of them. */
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
