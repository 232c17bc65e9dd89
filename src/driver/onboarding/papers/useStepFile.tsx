import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { useAsk } from '../../../ui/layers/useAsk';
import { useCaptureModal } from '../../files/CameraCapture';
import { chooseFile } from '../../files/choose';
import type { HeldFile } from '../../files/fileDesk';
import { usePreview } from '../../files/PreviewModal';
import { friendlyError } from '../friendlyError';
import type { SavedDocument } from '../onboardingState';
import type { StepForm } from '../useStep';

type Options = {
  /** What the application has already. */
  saved: SavedDocument | null | undefined;
  captureTitle: string;
  /** Without one, the step shows no preview. */
  previewTitle?: string;
};

/** The one document of a step: `panel` goes into its UploadPanel, `overlays` stand anywhere in it. */
export function useStepFile(api: ApiClient, step: StepForm, { saved, captureTitle, previewTitle }: Options) {
  const { files, preparing, around, receive, setError } = step;
  const [file, setFile] = useState<HeldFile | null>(null);
  const fail = (failure: unknown) => setError(friendlyError(failure));
  const { openCapture, cameraModal } = useCaptureModal(step);
  const { show, showStored, previewModal } = usePreview(api, files, previewTitle ?? '', fail);

  const look = () => {
    if (file) show(file);
    else if (saved) void showStored(saved);
  };
  return {
    file,
    panel: {
      file,
      preparing,
      savedName: saved?.file_name,
      onCapture: () => openCapture(setFile, captureTitle),
      onUpload: () => void receive(chooseFile(files, 'document', around), setFile),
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

/** For files that have no panel of their own: `add` asks whether to photograph or to choose one. */
export function useAddFile(step: StepForm) {
  const ask = useAsk();
  const { openCapture, cameraModal } = useCaptureModal(step);
  async function add(
    captureTitle: string,
    place: string,
    take: (file: HeldFile) => void,
    choose: () => Promise<HeldFile | null>,
  ) {
    const way = await ask({
      title: 'Add document',
      text: 'Choose how you want to add this document.',
      answers: [
        { id: 'capture', title: 'Capture' },
        { id: 'upload', title: 'Upload' },
        { id: 'cancel', title: 'Cancel' },
      ],
    });
    if (way === 'capture') openCapture(take, captureTitle, place);
    if (way === 'upload') await step.receive(choose(), take);
  }
  return { add, openCapture, cameraModal };
}
