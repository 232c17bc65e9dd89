import * as v from 'valibot';
import { itemsOf, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type LocalStore, localStore } from '../../core/localStore';
import { type SecurityMessage, securityMessage, securityMessageSchema } from '../../core/records/approval';

// The messages that tell riders of an approved identity, as the service keeps them.

export type MessagesPage = Readonly<{
  /** The message that is being read; without one the list shows. */
  selected: string | null;
  arrived: boolean;
  messages: readonly SecurityMessage[];
  /** Where the list goes on. */
  next: number | null;
  busy: boolean;
  error: string;
}>;

const path = '/v1/rider/security-messages';

const pageSchema = v.looseObject({
  ok: v.literal(true),
  messages: v.pipe(v.array(v.unknown()), itemsOf(securityMessageSchema)),
  next_offset: v.nullable(v.pipe(v.number(), v.safeInteger())),
});

export async function readMessages(api: ApiClient, offset: number) {
  const failure = () => new Error('Your messages could not be loaded.');
  const { messages, next_offset } = readAnswer(
    pageSchema,
    await api.request(`${path}?offset=${offset}`),
    failure,
  );
  if (next_offset !== null && next_offset <= offset) throw failure();
  return { messages, next: next_offset };
}

/** Messages that are listed already keep their place, and take the newer content. */
export const joinMessages = (listed: readonly SecurityMessage[], more: readonly SecurityMessage[]) => [
  ...new Map([...listed, ...more].map((message) => [message.id, message])).values(),
];

export async function readMessage(api: ApiClient, id: string): Promise<void> {
  const { ok, message } = await api.request(`${path}/${encodeURIComponent(id)}`);
  if (ok !== true) throw new Error('Your message could not be loaded.');
  if (securityMessage(message).id !== id) throw new Error('Your message could not be confirmed.');
}

export async function markRead(api: ApiClient, id: string): Promise<void> {
  const marked = await api.request(`${path}/${encodeURIComponent(id)}/read`, 'POST', {}).catch(() => null);
  if (marked?.ok !== true) {
    throw new Error('Your message opened, but its read status could not be saved. Try again.');
  }
}

/** The approval that the rider has yet to hear of. */
export async function readBanner(api: ApiClient): Promise<string | null> {
  const { ok, message } = await api.request(`${path}/banner`);
  return ok === true && message ? securityMessage(message).id : null;
}

const mostSeen = 200;

/** The banners shown on this phone: no rider is told twice, even if the service never heard that they were. */
export function seenBanners(owner: string, store: LocalStore = localStore) {
  const key = `vuro.rider.security.banner-seen.v0980.${owner}`;
  let reading: Promise<Set<string>> | undefined;
  const ids = () => {
    reading ??= store.read(key).then(
      (saved) => new Set(v.parse(v.fallback(v.array(v.string()), []), parsed(saved))),
      () => new Set(),
    );
    return reading;
  };
  return {
    has: async (id: string) => (await ids()).has(id),
    /** The service hears of it only once the phone will remember it. */
    async acknowledge(api: ApiClient, id: string) {
      const seen = (await ids()).add(id);
      await store.write(key, JSON.stringify([...seen].slice(-mostSeen)));
      await api.request(`${path}/${encodeURIComponent(id)}/acknowledge-banner`, 'POST', {});
    },
  };
}

function parsed(text: string | null): unknown {
  try {
    return JSON.parse(text ?? '[]');
  } catch {
    return [];
  }
}
