import type { ComponentProps } from 'react';
import { Layer } from '../../ui/layers/Layer';
import type { Looks } from '../../ui/look/Stage';
import { DocumentView } from './DocumentView';
import { emptyDocument } from './identityDocument';
import { RiderVerificationView } from './RiderVerificationView';
import type { RiderSecurity } from './riderEligibility';

const press = () => undefined;
const card = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 30"><path fill="#8d7b68" d="M0 0h40v30H0z"/><path fill="#dfe9e2" d="M4 5h32v20H4z"/><path fill="#6c8f7d" d="M7 9h9v12H7zM19 9h14v2H19zm0 4h10v2H19zm0 4h12v2H19z"/></svg>',
)}`;
const image = { uri: card, base64: 'x', mimeType: 'image/jpeg' } as const;

const sheet = (security: Partial<RiderSecurity> | undefined, error = '') => (
  <Layer kind="sheet" label="Security Check">
    <RiderVerificationView
      security={security && ({ id_review_status: 'NOT_SUBMITTED', ...security } as RiderSecurity)}
      busy={false}
      error={error}
      onUpload={press}
      onRefresh={press}
      onClose={press}
    />
  </Layer>
);

const page = (props: Partial<ComponentProps<typeof DocumentView>>) => (
  <DocumentView
    step="choose"
    document={emptyDocument}
    running={null}
    failed={false}
    error=""
    cameraRefused={false}
    onType={press}
    onPhotograph={press}
    onChoose={press}
    onSettings={press}
    onSend={press}
    onBack={press}
    onHelp={press}
    {...props}
  />
);
const half = { ...emptyDocument, images: { front: image } };
const whole = { ...emptyDocument, images: { front: image, back: image } };

export default {
  start: sheet({}),
  'first answer': sheet(undefined),
  'no answer': sheet(undefined, 'Connection interrupted. Check your signal and try again.'),
  'under review': sheet({ id_review_status: 'PENDING' }),
  rejected: sheet({ id_review_status: 'REJECTED', id_review_reason: 'An edge of the document is cut off.' }),
  approved: sheet({ verified_identity: true, id_review_status: 'APPROVED' }),
  choose: page({}),
  refused: page({
    cameraRefused: true,
    error: 'Camera access is off. Allow it in your phone’s app settings to photograph your document.',
  }),
  half: page({ step: 'review', document: half }),
  whole: page({ step: 'review', document: whole }),
  uploading: page({ step: 'review', document: whole, running: 'upload' }),
  failed: page({
    step: 'review',
    document: whole,
    failed: true,
    error: 'The document upload was interrupted. Your photos remain here so you can retry.',
  }),
} satisfies Looks;
