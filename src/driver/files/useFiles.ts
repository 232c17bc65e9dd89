import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { createFileDesk, type HeldFile } from './fileDesk';

/** After so long, a phone has lost the file that it was to read. */
const longestWait = 60_000;

/** `due` counts the saves that waited for a file and can go on. */
const nothing = { preparing: false, waits: false, due: 0 };

/**
 * The files of one form, and its save, which waits for a file that is still being read from the phone. `text` puts a
 * failure into words, also for a driver who has left the `page`.
 */
export function useFiles(api: ApiClient, text: (error: unknown) => string, page = '') {
  const [files] = useState(() => createFileDesk(api));
  useEffect(() => files.close, [files]);
  const sent = useSyncExternalStore(files.subscribe, files.get);
  const { busy, error, run, setError } = useAction({ text, page });
  const [state, setState] = useState(nothing);
  const { preparing, waits, due } = state;

  const giveUp = useEffectEvent(() => {
    files.stopWaiting();
    setState({ ...nothing, due });
    setError(text(new Error('UPLOAD_REQUEST_INVALID')));
  });
  useEffect(() => {
    if (!waits) return;
    const timer = setTimeout(giveUp, longestWait);
    return () => clearTimeout(timer);
  }, [waits]);

  /** Waits for a file that the driver chooses, and hands it on. If it can't be read, the save that waits is dropped. */
  async function receive(choosing: Promise<HeldFile | null>, take: (file: HeldFile) => void) {
    setError('');
    setState((now) => ({ ...now, preparing: true }));
    let failed = false;
    try {
      const file = await choosing;
      if (file) take(file);
    } catch (failure) {
      failed = true;
      setError(text(failure));
    }
    const preparing = files.isPreparing();
    setState((now) => ({
      preparing,
      waits: now.waits && preparing && !failed,
      due: now.due + (now.waits && !preparing && !failed ? 1 : 0),
    }));
  }

  return {
    files,
    /** How much of what is being sent has left the phone; null while nothing is. */
    sent,
    /** A file is being read from the phone. */
    preparing,
    /** The save waits for it. */
    waits,
    due,
    busy,
    saving: busy || waits,
    error,
    run,
    setError,
    receive,
    /** Hands on a photo that was just taken, and stops waiting for a gallery opened before: some never answer. */
    receiveTaken: (place: string, photo: HeldFile, take: (file: HeldFile) => void) =>
      void receive(files.hold(place, Promise.resolve(photo)), take),
    wait: () => setState((now) => ({ ...now, waits: true })),
  };
}
export type FilesForm = ReturnType<typeof useFiles>;

/** The press of a form's button: a file that is still being read is waited for, and saved with the rest. */
export function useSavePress(
  { preparing, due, wait }: Pick<FilesForm, 'preparing' | 'due' | 'wait'>,
  save: () => void,
) {
  const goOn = useEffectEvent(save);
  useEffect(() => {
    if (due > 0) goOn();
  }, [due]);
  return () => (preparing ? wait() : save());
}
