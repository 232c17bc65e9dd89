import * as v from 'valibot';
import { uuid } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import type { Picture } from '../../platform/files/picture';

export type DocumentPart = 'front' | 'back' | 'photo';
export type DocumentType = 'ID_CARD' | 'ID_BOOK' | 'PASSPORT';

export const documentTypes: readonly { type: DocumentType; title: string; parts: readonly DocumentPart[] }[] =
  [
    { type: 'ID_CARD', title: 'ID card · front and back', parts: ['front', 'back'] },
    { type: 'ID_BOOK', title: 'ID book · photo page', parts: ['photo'] },
    { type: 'PASSPORT', title: 'Passport · photo page', parts: ['photo'] },
  ];

export const partsOf = (type: DocumentType) => documentTypes.find((each) => each.type === type)?.parts ?? [];

/** What the rider has photographed so far. The id names the submission: sent again under it, it is the same one. */
export type IdentityDocument = Readonly<{
  type: DocumentType;
  images: Readonly<Partial<Record<DocumentPart, Picture>>>;
  submissionId: string | null;
}>;
export const emptyDocument: IdentityDocument = { type: 'ID_CARD', images: {}, submissionId: null };

/** Another picture makes it another submission. */
export const withImage = (document: IdentityDocument, part: DocumentPart, image: Picture) => ({
  ...document,
  images: { ...document.images, [part]: image },
  submissionId: null,
});

export const isComplete = ({ type, images }: IdentityDocument) => partsOf(type).every((part) => images[part]);

/** Four megabytes as Base64 text. */
const mostText = 5_592_408;

export function checkSize(image: Picture, otherwise: string): Picture {
  if (!image.base64 || image.base64.length > mostText) {
    throw new Error(`This image is larger than 4 MB. ${otherwise}`);
  }
  return image;
}

const path = '/v1/rider/identity-document';
/** On a slow line two photos take their time. */
const uploadTime = 180_000;

const answerSchema = v.looseObject({ document: v.looseObject({ id: uuid, status: v.string() }) });

/** What became of the submission as the answer tells it; nothing if it speaks of another one. */
function statusIn(answer: unknown, submissionId: string): string | null {
  const read = v.safeParse(answerSchema, answer);
  return read.success && read.output.document.id === submissionId ? read.output.document.status : null;
}

/**
 * Sends the document for review. Where the answer got lost, the service is asked whether it has arrived. Gives its
 * status, and fails with why it was not taken.
 */
export async function sendDocument(
  api: ApiClient,
  { type, images }: IdentityDocument,
  submissionId: string,
): Promise<string> {
  const body = {
    submission_id: submissionId,
    document_type: type,
    images: partsOf(type).map((part) => ({ part, image_base64: images[part]?.base64 })),
  };
  try {
    const status = statusIn(await api.request(path, 'POST', body, { timeout: uploadTime }), submissionId);
    if (status) return status;
    throw new Error('Your submission was not confirmed. Refresh or retry this same upload.');
  } catch (failure) {
    const found = await api
      .request(`${path}?submission_id=${encodeURIComponent(submissionId)}`)
      .then((answer) => statusIn(answer, submissionId))
      .catch(() => null);
    if (found) return found;
    throw failure;
  }
}
