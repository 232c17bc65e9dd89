import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { useNote } from '../../../core/outcomes';
import { usePolling } from '../../../core/usePolling';
import { Layer } from '../../../ui/layers/Layer';
import { usePreview } from '../../files/PreviewModal';
import { useFiles } from '../../files/useFiles';
import { friendlyPortalError } from '../portalError';
import { readPortalAccount } from '../portalRecords';
import { type Replaceable, readPortalDocuments } from './documentRecords';
import { PortalDocumentsView } from './PortalDocumentsView';
import { ReplacementForm } from './ReplacementForm';
import { documentsTitle } from './replacement';

type Opened = { type: Replaceable; start?: 'library' | 'camera'; known: (string | undefined)[] };

export function DriverPortalDocuments({ api }: { api: ApiClient }) {
  const user = api.session?.user.id ?? '';
  const documents = usePolling(() => readPortalDocuments(api), user, 60_000);
  const account = usePolling(() => readPortalAccount(api), user, 60_000);
  const [opened, setOpened] = useState<Opened | null>(null);
  const [success, setSuccess] = useNote(documentsTitle);
  const { files, error, setError } = useFiles(api, friendlyPortalError);
  const fail = (failure: unknown) => setError(friendlyPortalError(failure));
  const { showStored, previewModal } = usePreview(api, files, 'Document', fail);

  return (
    <>
      <PortalDocumentsView
        documents={documents.data}
        account={account.data}
        failed={Boolean(documents.error)}
        success={success}
        error={error}
        onRefresh={() => {
          void documents.refresh();
          void account.refresh();
        }}
        onView={(document) => {
          setError('');
          void showStored(document);
        }}
        onReplace={(type, start) => {
          setError('');
          setSuccess('');
          setOpened({ type, start, known: (documents.data ?? []).map(({ id }) => id) });
        }}
      />
      {opened ? (
        <Layer label="Upload document">
          <ReplacementForm
            api={api}
            type={opened.type}
            start={opened.start}
            onCheck={async (isSent) => {
              const now = await documents.refresh();
              const isNew = (id: string) => !opened.known.includes(id);
              return (
                now?.some((each) => each.document_type === opened.type && isNew(each.id) && isSent(each)) ??
                null
              );
            }}
            onSubmitted={async () => {
              await documents.refresh();
              await account.refresh();
              setSuccess(submitted);
              setOpened(null);
            }}
            onClose={() => {
              setOpened(null);
              // A document whose answer got lost may be in the list by now.
              void documents.refresh();
            }}
          />
        </Layer>
      ) : null}
      {previewModal}
    </>
  );
}

const submitted =
  'Submitted for review. Your approved document or photo remains separate until Vuro reviews your new submission.';
