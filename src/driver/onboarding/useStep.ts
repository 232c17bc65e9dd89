import type { ApiClient } from '../../core/apiClient';
import { type DocumentDetails, type DocumentKind, documentDelivery } from '../files/documents';
import type { HeldFile } from '../files/fileDesk';
import { isAccepted } from '../files/fileRules';
import { useFiles } from '../files/useFiles';
import { friendlyError } from './friendlyError';
import { whilePicking } from './papers/pendingPick';
import type { OnboardingStep } from './steps';

/** A step that saves something: its files, its one save, and what a failure says. */
export function useStep(api: ApiClient, step: OnboardingStep) {
  const form = useFiles(api, friendlyError);
  return {
    ...form,

    /** What is neither a PDF nor a picture is refused at once. */
    receive: (choosing: Promise<HeldFile | null>, take: (file: HeldFile) => void) =>
      form.receive(choosing.then(accepted), take),

    /** Goes around every picker, so that the app knows at its next start where it was. */
    around: <T>(pick: () => Promise<T>) => whilePicking({ owner: api.session?.user.id ?? '', step }, pick),

    async sendDocument(kind: DocumentKind, type: string, file: HeldFile, details?: DocumentDetails) {
      const [answer] = await form.files.send([documentDelivery(api, kind, type, file, details)]);
      return answer;
    },
  };
}
function accepted(file: HeldFile | null) {
  if (file && !isAccepted(file)) throw new Error('UPLOAD_REQUEST_INVALID');
  return file;
}

export type StepForm = ReturnType<typeof useStep>;
