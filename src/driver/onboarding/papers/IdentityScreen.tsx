import { useState } from 'react';
import { randomUUID } from '../../../platform/crypto';
import { SelectField } from '../../../ui/SelectField';
import { chooseFile } from '../../files/choose';
import { documentDelivery } from '../../files/documents';
import type { HeldFile } from '../../files/fileDesk';
import { usePreview } from '../../files/PreviewModal';
import { friendlyError } from '../friendlyError';
import { InfoBox, PickerModal, ReviewerNote, SecondaryButton } from '../kit';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { beginPages, endPages } from '../sentPages';
import { useStep } from '../useStep';
import type { DocumentStepProps } from './stepProps';
import { FileRow, UploadPanel } from './UploadPanel';
import { useAddFile } from './useStepFile';

const types = [
  { value: 'ID_DOCUMENT', label: 'Identity Document' },
  { value: 'PASSPORT', label: 'Passport' },
] as const;
type IdentityType = (typeof types)[number]['value'];

/** The pages of the driver's identity document, one after another. */
export function IdentityScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const item = state.checklist?.identity_document;
  const saved = item?.document;
  const savedType = saved?.document_type === 'PASSPORT' ? 'PASSPORT' : 'ID_DOCUMENT';
  const [type, setType] = useState<IdentityType>(savedType);
  /** What was sent before, unless the driver now chose another document. */
  const current = type === savedType ? saved : undefined;
  const [picking, setPicking] = useState(false);
  // Pages that are sent under one group belong together; other pages are another document.
  const [{ pages, group }, setHeld] = useState(() => grouped([]));
  const step = useStep(api, 'IDENTITY');
  const { files, around, receive, run, setError } = step;
  const fail = (failure: unknown) => setError(friendlyError(failure));
  const { add, openCapture, cameraModal } = useAddFile(step);
  const { show, showStored, previewModal } = usePreview(api, files, 'Document preview', fail);
  const [first, ...further] = pages;

  const begin = (page: HeldFile) => setHeld(grouped([page]));
  const append = (page: HeldFile) => setHeld((now) => ({ ...now, pages: [...now.pages, page] }));
  const remove = (page: HeldFile) => setHeld((now) => grouped(now.pages.filter((other) => other !== page)));
  const look = () => {
    if (first) show(first);
    else if (current) void showStored(current);
  };

  function save() {
    if (!first && !current) {
      const name = type === 'PASSPORT' ? 'passport' : 'identity document';
      return setError(`Capture or upload your ${name} before saving.`);
    }
    void run(async () => {
      if (first) {
        await beginPages(group);
        await files.send(
          pages.map((page, at) =>
            documentDelivery(api, 'DRIVER_DOCUMENT', type, page, {
              document_group_id: group,
              page_number: at + 1,
            }),
          ),
        );
        await endPages();
      }
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Identity Document / Passport"
      subtitle="Choose your document type, then capture or upload clear pages."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Save document" onPress={save} />}
    >
      <ReviewerNote note={noteInStep(item)} />
      <SelectField
        label="Document type"
        value={types.find(({ value }) => value === type)?.label ?? ''}
        placeholder="Choose document type"
        onPress={() => setPicking(true)}
      />
      <UploadPanel
        title="Document"
        helper="Preview your document before saving."
        file={first ?? null}
        preparing={step.preparing}
        savedName={current?.file_name}
        onCapture={() => openCapture(begin, 'Capture identity document', 'first page')}
        onUpload={() => void receive(chooseFile(files, 'first page', around), begin)}
        onPreview={first || current?.id ? look : undefined}
        onRemove={first && (() => setHeld(grouped([])))}
      />
      {further.map((page, at) => (
        <FileRow
          key={page.uri}
          name={`Page ${at + 2} · ${page.fileName}`}
          previewLabel={`Preview page ${at + 2}`}
          onPreview={() => show(page)}
          removeLabel={`Remove page ${at + 2}`}
          onRemove={() => remove(page)}
        />
      ))}
      {saved && (first || !current) ? (
        <InfoBox>This replaces the document that you sent before. Add every page of it.</InfoBox>
      ) : null}
      <SecondaryButton
        title="Add another page"
        onPress={() =>
          void add('Capture another page', 'taken page', append, () => chooseFile(files, 'next page', around))
        }
      />
      <PickerModal
        visible={picking}
        title="Document type"
        values={types}
        selected={type}
        onClose={() => setPicking(false)}
        onSelect={setType}
      />
      {cameraModal}
      {previewModal}
    </ScreenShell>
  );
}

const grouped = (pages: HeldFile[]) => ({ pages, group: randomUUID() });
