import { useRef, useState } from 'react';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { errorMessage } from '../../core/errorMessage';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { backInForeground } from '../../device/foreground';
import { randomUUID } from '../../platform/crypto';
import type { Picture } from '../../platform/files/picture';
import { askPermission, readPermission } from '../../platform/permissions';
import { choosePhoto } from './documentPhotos';
import {
  checkSize,
  type DocumentPart,
  type DocumentType,
  emptyDocument,
  isComplete,
  sendDocument,
  withImage,
} from './identityDocument';

type Step = 'intro' | 'choose' | 'review';

const cameraOff = 'Camera access is off. Allow it in your phone’s app settings to photograph your document.';

/** The document that a rider shows: photographed or chosen page by page, and kept in memory until it has arrived. */
export function useIdentityDocument(api: ApiClient) {
  const [step, setStep] = useState<Step>('intro');
  const [document, setDocument] = useState(emptyDocument);
  const [running, setRunning] = useState<'image' | 'upload' | null>(null);
  const [failed, setFailed] = useState(false);
  const [error, setError] = useState('');
  const [camera, setCamera] = useState<DocumentPart | null>(null);
  const [cameraRefused, setCameraRefused] = useState(false);
  const busy = useRef(false);
  const newest = useNewest();

  useForeground(
    () => {
      if (!cameraRefused) return;
      readPermission('camera').then(
        ({ status }) => {
          if (status === 'denied') return;
          setCameraRefused(false);
          setError((text) => (text === cameraOff ? '' : text));
        },
        () => undefined,
      );
    },
    () => setCamera(null),
  );

  async function run<T>(what: 'image' | 'upload', work: () => Promise<T>): Promise<T | undefined> {
    if (busy.current) return undefined;
    busy.current = true;
    const still = newest.begin();
    setRunning(what);
    setError('');
    let result: T | undefined;
    try {
      result = await work();
    } catch (failure) {
      if (still()) setError(errorMessage(failure));
    }
    if (!still()) return undefined;
    busy.current = false;
    setRunning(null);
    return result;
  }

  function show(part: DocumentPart, image: Picture) {
    setDocument((now) => withImage(now, part, image));
    setStep('review');
  }

  /** Some phones' photo pickers never answer. A rider who goes back doesn't wait for them. */
  function leave() {
    newest.drop();
    busy.current = false;
    setRunning(null);
    setError('');
  }

  return {
    step,
    document,
    running,
    failed,
    error,
    camera,
    cameraRefused,

    begin() {
      // An upload may have failed while the page was closed: that stays in sight.
      if (!failed) setError('');
      setStep('choose');
    },
    /** A check that is opened again begins with where it stands. */
    toIntro() {
      if (running === 'image') leave();
      setCamera(null);
      setStep('intro');
    },
    back() {
      // The upload goes on by itself, and the first page says what came of it.
      if (running === 'upload') return setStep('intro');
      leave();
      setStep(step === 'review' ? 'choose' : 'intro');
    },
    chooseType(type: DocumentType) {
      if (type !== document.type) setDocument({ ...emptyDocument, type });
    },

    async openCamera(part: DocumentPart) {
      const allowed = await run('image', async () => {
        const { status } = await askPermission('camera').catch(() => {
          throw new Error('The back camera could not be opened. Try again.');
        });
        await backInForeground();
        setCameraRefused(status !== 'granted');
        if (status !== 'granted') throw new Error(cameraOff);
        return true;
      });
      if (allowed) setCamera(part);
    },
    photographed(image: Picture) {
      const part = camera;
      setCamera(null);
      void run('image', async () => {
        checkSize(image, 'Retake it at a lower resolution.');
        if (part) show(part, image);
      });
    },
    closeCamera(reason = '') {
      setCamera(null);
      setError(reason);
    },
    async choose(part: DocumentPart, from: 'photos' | 'files') {
      const image = await run('image', async () => {
        const chosen = await choosePhoto(from);
        return chosen && checkSize(chosen, 'Choose a smaller clear image, or take a photo.');
      });
      if (!image) return;
      setFailed(false);
      show(part, image);
    },

    /** True once the document has arrived and waits for its review. */
    send: () =>
      run('upload', async () => {
        if (!isComplete(document)) return false;
        const act = beginAct(api);
        const submissionId = document.submissionId ?? randomUUID();
        setDocument({ ...document, submissionId });
        setFailed(true);
        const status = await sendDocument(api, document, submissionId);
        act.check();
        if (status !== 'PENDING' && status !== 'APPROVED') {
          // This submission is rejected, and would be again under the same id. The rider's next try gets a new one.
          setDocument({ ...document, submissionId: null });
          throw new Error('Your submission was not confirmed. Refresh or retry this same upload.');
        }
        setFailed(false);
        setDocument({ ...emptyDocument, type: document.type });
        setStep('intro');
        return true;
      }),
  };
}
