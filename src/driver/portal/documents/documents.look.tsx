import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import { ExpiryField } from '../../files/ExpiryField';
import { SendFileForm } from '../../files/SendFileForm';
import { sampleAccount } from '../sampleAccount';
import type { PortalDocument } from './documentRecords';
import { PortalDocumentsView } from './PortalDocumentsView';

const press = () => undefined;
const sent = (document_type: string, status: string, more: Partial<PortalDocument> = {}): PortalDocument => ({
  id: `${document_type} ${status}`,
  document_type,
  status,
  file_name: `${document_type.toLowerCase()}.pdf`,
  uploaded_at: '2026-11-03T08:00:00Z',
  ...more,
});
const page = {
  account: sampleAccount,
  failed: false,
  success: '',
  error: '',
  onRefresh: press,
  onView: press,
  onReplace: press,
};
const documents = [
  sent('DRIVER_LICENCE', 'APPROVED', { expires_at: '2031-05-31' }),
  sent('PRDP', 'APPROVED', { expires_at: '2026-05-31' }),
  sent('PRDP', 'PENDING', {
    file_name: 'new-permit-photographed-this-morning.jpg',
    expires_at: '2031-05-31',
  }),
  sent('CRIMINAL_SCREENING', 'APPROVED'),
  sent('CRIMINAL_SCREENING', 'REJECTED', { rejection_reason: 'The report is older than three months.' }),
];
const form = {
  title: 'Upload New PrDP',
  intro: 'Your current approved document stays separate while the new submission is reviewed.',
  file: null,
  ways: [{ title: 'Choose file', icon: 'upload', onPress: press }],
  preparing: false,
  busy: false,
  sent: null,
  stages: ['Preparing…', 'Uploading document…', 'Confirming submission…'],
  error: '',
  submit: 'Submit for review',
  onSubmit: press,
  onCancel: press,
} as const;
const expiry = (
  <ExpiryField label="Expiry date (YYYY-MM-DD)" placeholder="2028-01-31" value="2031-05" onChange={press} />
);
const file = { uri: '', fileName: 'prdp.pdf', mimeType: 'application/pdf' };

export default {
  documents: (
    <Page>
      <PortalDocumentsView {...page} documents={documents} />
    </Page>
  ),
  'nothing sent yet': (
    <Page>
      <PortalDocumentsView {...page} documents={[]} success="Submitted for review." />
    </Page>
  ),
  'not loaded': (
    <Page>
      <PortalDocumentsView {...page} documents={undefined} failed />
    </Page>
  ),
  'new permit': <SendFileForm {...form}>{expiry}</SendFileForm>,
  'permit on its way': (
    <SendFileForm {...form} file={file} busy sent={0.6}>
      {expiry}
    </SendFileForm>
  ),
  'permit of unknown fate': (
    <SendFileForm
      {...form}
      file={file}
      error="The connection was interrupted. Your entries are still here. Reconnect and check your saved details before trying again."
      check={{ title: 'Check submission status', onPress: press }}
    >
      {expiry}
    </SendFileForm>
  ),
} satisfies Looks;
