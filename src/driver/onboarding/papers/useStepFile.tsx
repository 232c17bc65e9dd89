import { useState } from 'react';
import type { Answer, ApiClient } from '../../../core/apiClient';
import { useNewest } from '../../../core/useNewest';
import { useAsk } from '../../../ui/layers/useAsk';
import { friendlyError } from '../friendlyError';
import type { SavedDocument } from '../onboardingState';
import { useCaptureModal } from './CameraCapture';
import {
  chooseFile,
  type OnboardingFile,
  previewAddress,
  type UploadDetails,
  type UploadKind,
  uploadOnboardingFile,
} from './files';
import { PreviewModal } from './PreviewModal';

type Shown = { uri: string; mimeType: string };

/** Looks at a document on a page of its own: a new file at once, a stored one as soon as its address is known. */
export function usePreview(api: ApiClient, title: string, onError: (text: string) => void) {
  const [shown, setShown] = useState<Shown | null>(null);
  const newest = useNewest();

  async function showStored({ id, mime_type }: SavedDocument) {
    if (!id) return;
    const still = newest.begin();
    const mimeType = mime_type || 'application/pdf';
    setShown({ uri: '', mimeType });
    const asked = { scope: 'DRIVER_DOCUMENT', document_id: id };
    try {
      const uri = previewAddress(await api.request('/v1/driver/onboarding/uploads/preview', 'POST', asked));
      if (!uri) throw new Error('INVALID_SERVER_RESPONSE');
      if (still()) setShown({ uri, mimeType });
    } catch (failure) {
      if (!still()) return;
      setShown(null);
      onError(friendlyError(failure));
    }
  }

  return {
    show: ({ uri, mimeType }: OnboardingFile) => setShown({ uri, mimeType }),
    showStored,
    previewModal: (
      <PreviewModal
        visible={shown !== null}
        title={title}
        uri={shown?.uri ?? ''}
        mimeType={shown?.mimeType ?? ''}
        onClose={() => {
          newest.drop();
          setShown(null);
        }}
      />
    ),
  };
}

type Options = {
  api: ApiClient;
  /** What the application has already. */
  saved: SavedDocument | null | undefined;
  captureTitle: string;
  /** Without one, the step shows no preview. */
  previewTitle?: string;
  onError: (text: string) => void;
};

/** The one document of a step: `panel` goes into its UploadPanel, `overlays` stand anywhere in it. */
export function useStepFile({ api, saved, captureTitle, previewTitle, onError }: Options) {
  const [file, setFile] = useState<OnboardingFile | null>(null);
  const { openCapture, cameraModal } = useCaptureModal();
  const { show, showStored, previewModal } = usePreview(api, previewTitle ?? '', onError);

  const upload = () =>
    chooseFile().then(
      (chosen) => chosen && setFile(chosen),
      (failure) => onError(friendlyError(failure)),
    );
  const look = () => {
    if (file) show(file);
    else if (saved) void showStored(saved);
  };
  return {
    file,
    panel: {
      file,
      savedName: saved?.file_name,
      onCapture: () => openCapture(setFile, captureTitle),
      onUpload: () => void upload(),
      onPreview: previewTitle && (file || saved?.id) ? look : undefined,
      onRemove: previewTitle && file ? () => setFile(null) : undefined,
    },
    overlays: (
      <>
        {cameraModal}
        {previewModal}
      </>
    ),
  };
}

/**
 * Sends a step's files. Over a line that breaks, a save is pressed again and again: what has arrived isn't carried
 * once more.
 */
export function useUpload(api: ApiClient) {
  const [arrived] = useState(() => new Map<string, { as: string; answer: Answer }>());
  return async (kind: UploadKind, type: string, file: OnboardingFile, details: UploadDetails = {}) => {
    const as = JSON.stringify([kind, type, details]);
    const known = arrived.get(file.uri);
    if (known?.as === as) return known.answer;
    const answer = await uploadOnboardingFile(api, kind, type, file, details);
    arrived.set(file.uri, { as, answer });
    return answer;
  };
}

type Receive = (file: OnboardingFile) => void;

/** For files that have no panel of their own: `add` asks whether to photograph or to choose one. */
export function useAddFile(onError: (text: string) => void) {
  const ask = useAsk();
  const { openCapture, cameraModal } = useCaptureModal();
  async function add(captureTitle: string, receive: Receive, choose = chooseFile) {
    const way = await ask({
      title: 'Add document',
      text: 'Choose how you want to add this document.',
      answers: [
        { id: 'capture', title: 'Capture' },
        { id: 'upload', title: 'Upload' },
        { id: 'cancel', title: 'Cancel' },
      ],
    });
    if (way === 'capture') openCapture(receive, captureTitle);
    if (way !== 'upload') return;
    const file = await choose().catch((failure) => onError(friendlyError(failure)));
    if (file) receive(file);
  }
  return { add, openCapture, cameraModal };
}
