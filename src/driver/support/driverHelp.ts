import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { createResender } from '../../core/sending/resend';
import { createNewest } from '../../core/useNewest';
import type { Picture } from '../../platform/files/picture';
import { casePath, type DriverConversation, readConversation, readMadeCase } from './driverCase';
import { isClosed, listPath, shortNumber } from './helpCases';
import {
  type CaseKind,
  categoryFor,
  composeDescription,
  type HelpCategory,
  isSafety,
} from './helpCategories';
import { pickScreenshot, tooLarge } from './screenshot';

export type HelpPage = 'dashboard' | 'select' | 'contact' | 'created' | 'cases' | 'details';

export type HelpState = {
  page: HelpPage;
  search: string;
  /** What is to be filed: in the driver's own words, and as an answer to the category's question. */
  description: string;
  followUp: string;
  category: HelpCategory | null;
  tripId: string | null;
  screenshot: Picture | null;
  /** Asks once more before the case is filed. */
  confirming: boolean;
  created: {
    id: string;
    kind: CaseKind;
    reference: string;
    status: string;
    created_at?: string | null;
  } | null;
  open: (DriverConversation & { kind: CaseKind }) | null;
  /** By case, so that none gets what was written to another. */
  replies: Readonly<Record<string, string>>;
  busy: boolean;
  error: string;
  notice: string;
};
const first: HelpState = {
  page: 'dashboard',
  search: '',
  description: '',
  followUp: '',
  category: null,
  tripId: null,
  screenshot: null,
  confirming: false,
  created: null,
  open: null,
  replies: {},
  busy: false,
  error: '',
  notice: '',
};

const parents: Partial<Record<HelpPage, HelpPage>> = {
  details: 'cases',
  created: 'cases',
  contact: 'select',
};

/**
 * What a driver writes to support and reads of it, for as long as the app runs. A driver who is on another tab by then
 * hears from `tell` what came of it.
 */
export function createDriverHelp(
  api: Pick<ApiClient, 'request'>,
  refreshCases: () => Promise<unknown>,
  tell: (text: string, outcome?: { failed: boolean }) => void = () => undefined,
) {
  const { get, set, subscribe } = createShared(first);
  const change = (next: Partial<HelpState>) => set({ ...get(), ...next });
  const newest = createNewest();
  const filing = createResender();
  const replying = createResender();
  let sending = false;

  /** One write at a time. */
  async function write(act: () => Promise<void>, failure: string) {
    if (sending) return;
    sending = true;
    change({ busy: true, error: '', notice: '' });
    try {
      await act();
    } catch {
      change({ error: failure });
      tell(failure, { failed: true });
    } finally {
      sending = false;
      change({ busy: false });
    }
  }

  /** Opens a case, unless the driver has gone to another page while it was read. */
  async function openCase(id: string, kind: CaseKind = 'HELP_CASE') {
    const still = newest.begin();
    const { page } = get();
    const awaited = () => still() && get().page === page;
    change({ busy: true, error: '' });
    try {
      const read = readConversation(await api.request(casePath(id, listPath[kind])));
      if (awaited()) change({ open: { ...read, kind }, page: 'details' });
    } catch {
      if (awaited()) change({ error: 'Could not load this case. Try again.' });
    } finally {
      if (still()) change({ busy: sending });
    }
  }

  /** Brings what support has answered to whoever waits for it on the page. */
  async function renew() {
    const { open, page, busy } = get();
    if (!open || page !== 'details' || busy) return;
    const still = newest.begin();
    const { kind } = open;
    const read = await api
      .request(casePath(open.case.id, listPath[kind]))
      .then(readConversation)
      .catch(() => null);
    if (read && still()) change({ open: { ...read, kind } });
  }

  /** Whether the picture has arrived, if there is one; safety cases take none. */
  async function attach(id: string, kind: CaseKind, picture: Picture | null) {
    if (!picture) return true;
    if (kind === 'SAFETY_CASE') return false;
    const { base64, mimeType: mime_type } = picture;
    return api.request(`${casePath(id, listPath[kind])}/screenshot`, 'POST', { base64, mime_type }).then(
      () => true,
      () => false,
    );
  }

  async function file(category: HelpCategory) {
    const { page, description, followUp, tripId, screenshot } = get();
    const kind = isSafety(category) ? 'SAFETY_CASE' : 'HELP_CASE';
    const text = composeDescription(category, description, followUp);
    const { backend: topic } = category;
    const body =
      kind === 'SAFETY_CASE'
        ? { topic, body: tripId ? `${text}\nRelated trip reference: ${tripId}` : text }
        : { topic, description: text, job_id: tripId };
    const made = await filing.post(api, listPath[kind], body, readMadeCase);
    const { id, status, created_at } = made.case;
    const attached = await attach(id, kind, screenshot);
    const reference = made.reference || shortNumber(id);
    const now = get();
    // What was written meanwhile is the next report.
    const isFiled = now.description === description && now.followUp === followUp;
    const notice = attached
      ? 'Case submitted and saved.'
      : 'Case saved, but the image attachment could not be confirmed.';
    change({
      ...(isFiled && { description: '', followUp: '' }),
      // A driver who has gone to another page stays there.
      page: now.page === page ? 'created' : now.page,
      created: { id, kind, reference, status: status || 'OPEN', created_at },
      confirming: false,
      screenshot: now.screenshot === screenshot ? null : now.screenshot,
      notice,
    });
    tell(notice);
    await refreshCases();
  }

  return {
    get,
    subscribe,
    change,
    openCase,
    renew,

    back() {
      change({ error: '', notice: '', page: parents[get().page] ?? 'dashboard' });
    },

    /** Help with a trip was asked for on the trip's own page. */
    takeContact({ topic, jobId }: { topic: string; jobId: string }) {
      change({ tripId: jobId, category: categoryFor(topic), page: 'select' });
    },

    async submit() {
      const { category, confirming } = get();
      if (!category || !confirming) return;
      await write(
        () => file(category),
        isSafety(category)
          ? 'Your safety concern could not be confirmed as sent. It doesn’t go out again by itself: submit it again.'
          : 'Could not confirm the request. Check My Support Cases before attempting to send again.',
      );
    },

    async sendReply() {
      const { open, replies } = get();
      const { id, status } = open?.case ?? {};
      const text = replies[id ?? ''] ?? '';
      const body = text.trim();
      if (!open || !id || isClosed(status) || !body) return;
      const path = `${casePath(id, listPath[open.kind])}/messages`;
      await write(async () => {
        await replying.post(api, path, { body }, () => undefined);
        // What was typed meanwhile is the next reply.
        if (get().replies[id] === text) change({ replies: { ...get().replies, [id]: '' } });
        const now = get();
        if (now.page === 'details' && now.open?.case.id === id) await openCase(id, open.kind);
      }, 'Reply confirmation is uncertain. Refresh the conversation before retrying.');
    },

    async pickImage() {
      change({ error: '' });
      try {
        const screenshot = await pickScreenshot();
        if (screenshot) change({ screenshot });
      } catch (error) {
        const large = error instanceof Error && error.message === tooLarge;
        change({ error: large ? tooLarge : 'The attachment could not be selected.' });
      }
    },
  };
}
