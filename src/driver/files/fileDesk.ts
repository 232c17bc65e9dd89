import { beginAct } from '../../core/act';
import type { Answer, ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { putSigned, readTarget, type Sendable } from '../../core/sending/signedUpload';
import { deleteFile } from '../../platform/files/localFiles';
import type { LocalFile } from '../../platform/files/picture';
import { keepAwake } from '../../platform/keepAwake';

/** What the driver photographed or chose, ready to be sent. */
export type HeldFile = Sendable & { fileName: string; size?: number };

/** How a file is sent: the backend signs an address, the file goes there, and is recorded as what it is. */
export type Delivery = {
  file: HeldFile;
  /** What it is sent as, such as a passport. If the driver changes that, the same file is sent again. */
  as: string;
  /** Gives the answer that holds the signed address as `upload`. */
  sign: () => Promise<Answer>;
  record: (path: string) => Promise<Answer>;
};

const sizeOf = ({ size, base64 }: HeldFile) => size ?? base64?.length ?? 1;

export type FileDesk = ReturnType<typeof createFileDesk>;

/** All files of one form. When the form closes, whatever is still being sent stops, and no file stays on the phone. */
export function createFileDesk(api: ApiClient) {
  const sent = createShared<number | null>(null);
  const closing = new AbortController();
  const held = new Set<string>();
  const arriving = new Map<string, Promise<unknown>>();
  const places = new Map<string, { as: string; path: string; answer?: Answer }>();
  const isClosed = () => closing.signal.aborted;

  function keep(uri: string) {
    if (isClosed()) deleteFile(uri);
    else held.add(uri);
  }

  async function deliver(
    { file, as, sign, record }: Delivery,
    check: () => void,
    onMoved: (b: number) => void,
  ) {
    let place = places.get(file.uri);
    if (place?.as !== as) {
      const { upload } = await sign();
      check();
      const target = readTarget(upload);
      if (!target) throw new Error('SIGNED_UPLOAD_URL_MISSING');
      // Better said now than after minutes on a slow line.
      if (file.size && target.max_bytes && file.size > target.max_bytes)
        throw Object.assign(new Error('FILE_TOO_LARGE'), { most: target.max_bytes });
      const status = await putSigned(target, file, { signal: closing.signal, onMoved });
      // That may have taken minutes. If somebody else has signed in since, the file must not become theirs.
      check();
      if (status === 413) throw new Error('FILE_TOO_LARGE');
      if (status < 200 || status > 299) throw new Error(`SIGNED_UPLOAD_FAILED:${status}`);
      onMoved(sizeOf(file));
      place = { as, path: target.path };
      places.set(file.uri, place);
    }
    try {
      place.answer ??= await record(place.path);
      return place.answer;
    } catch (failure) {
      // After a lost answer, the file needn't be sent again. After a refusal, or an answer without a document, it is.
      if (isRefusal(failure) || !(failure instanceof ApiError)) places.delete(file.uri);
      throw failure;
    }
  }

  return {
    /** How much of what is being sent has left the phone, from 0 to 1; null while nothing is. */
    get: sent.get,
    subscribe: sent.subscribe,
    /** Has a file deleted with the others once the form closes. */
    keep,

    /**
     * Waits for a file that is being chosen or taken. Null when there is none, when the form has closed, and when
     * another was chosen for the same place meanwhile.
     */
    async hold<F extends Pick<LocalFile, 'uri'>>(place: string, file: Promise<F | null>): Promise<F | null> {
      arriving.set(place, file);
      try {
        const arrived = await file;
        if (arrived) keep(arrived.uri);
        return arriving.get(place) === file && !isClosed() ? arrived : null;
      } finally {
        if (arriving.get(place) === file) arriving.delete(place);
      }
    },

    /** Some phones never say that nothing was chosen. */
    stopWaiting: () => arriving.clear(),
    isPreparing: () => arriving.size > 0,

    /** Sends files one after another and gives their answers. What had arrived before isn't sent once more. */
    async send(deliveries: readonly Delivery[]): Promise<Answer[]> {
      const act = beginAct(api);
      const check = () => {
        act.check();
        if (isClosed()) throw new Error('UPLOAD_NOT_CONFIRMED');
      };
      const sizes = deliveries.map(({ file }) => sizeOf(file));
      const all = sizes.reduce((sum, size) => sum + size, 0);
      const show = (bytes: number) => sent.set(Math.min(1, Math.round((100 * bytes) / all) / 100));
      const letSleep = keepAwake();
      const answers: Answer[] = [];
      let before = 0;
      try {
        for (const [at, delivery] of deliveries.entries()) {
          check();
          show(before);
          answers.push(await deliver(delivery, check, (bytes) => show(before + bytes)));
          before += sizes[at] ?? 0;
        }
        // All files have arrived, so it no longer matters whether the form has closed.
        act.check();
        return answers;
      } finally {
        letSleep();
        sent.set(null);
      }
    },

    close() {
      closing.abort();
      for (const uri of held) deleteFile(uri);
      held.clear();
    },
  };
}
