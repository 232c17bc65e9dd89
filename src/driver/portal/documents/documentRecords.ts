import * as v from 'valibot';
import { listOf, readAnswer, text } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import type { IconName } from '../../../ui/Icon';

const schema = v.looseObject({
  documents: listOf(
    v.looseObject({
      id: v.string(),
      document_type: text,
      status: text,
      file_name: text,
      mime_type: text,
      uploaded_at: text,
      /** YYYY-MM-DD */
      expires_at: text,
      /** What a reviewer wrote. */
      rejection_reason: text,
    }),
  ),
});
export type PortalDocument = v.InferOutput<typeof schema>['documents'][number];

export const readPortalDocuments = async (api: ApiClient): Promise<PortalDocument[]> =>
  readAnswer(schema, await api.request('/v1/driver/portal/phase/documents')).documents;

/** What a driver can send anew. */
export type Replaceable = 'PRDP' | 'CRIMINAL_SCREENING' | 'PROFILE_PHOTO';

export const portalDocumentRows = [
  { code: 'DRIVER_LICENCE', title: "Driver's Licence", icon: 'idCard' },
  { code: 'PRDP', title: 'Professional Driving Permit (PrDP)', icon: 'document' },
  { code: 'CRIMINAL_SCREENING', title: 'Criminal Record Check', icon: 'shield' },
  { code: 'PROFILE_PHOTO', title: 'Driver Photo', icon: 'camera' },
] as const satisfies { code: Replaceable | 'DRIVER_LICENCE'; title: string; icon: IconName }[];
export type DocumentCode = (typeof portalDocumentRows)[number]['code'];

const isApproved = ({ status }: PortalDocument) => status === 'VERIFIED' || status === 'APPROVED';

/** The document that counts, and the one that may take its place. */
export function recordsOf(documents: readonly PortalDocument[], code: DocumentCode) {
  const sent = documents.filter(({ document_type }) => document_type === code);
  const approved = sent.find(isApproved);
  const submitted = sent.find((document) => !isApproved(document));
  return { approved, submitted, shown: approved ?? submitted };
}
