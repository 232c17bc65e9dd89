import { useState } from 'react';
import { randomUUID } from '../../../platform/crypto';
import { SelectField } from '../../../ui/SelectField';
import { friendlyError, useStepAction } from '../friendlyError';
import { InfoBox, PickerModal, PrimaryButton, ReviewerNote, SecondaryButton } from '../kit';
import { noteInStep } from '../reviewNotes';
import { ScreenShell } from '../ScreenShell';
import { chooseFile, type OnboardingFile } from './files';
import type { DocumentStepProps } from './stepProps';
import { FileRow, UploadPanel } from './UploadPanel';
import { useAddFile, usePreview, useUpload } from './useStepFile';

const types = [
  { value: 'ID_DOCUMENT', label: 'Identity Document' },
  { value: 'PASSPORT', label: 'Passport' },
] as const;
type IdentityType = (typeof types)[number]['value'];

/** The pages of the driver's identity document, one after another. */
export function IdentityScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const item = state.checklist?.identity_document;
  const saved = item?.document;
  const [type, setType] = useState<IdentityType>(
    saved?.document_type === 'PASSPORT' ? 'PASSPORT' : 'ID_DOCUMENT',
  );
  const [picking, setPicking] = useState(false);
  // Pages that are sent under one group belong together; other pages are another document.
  const [{ pages, group }, setHeld] = useState(() => grouped([]));
  const { busy, error, run, setError } = useStepAction();
  const upload = useUpload(api);
  const { add, openCapture, cameraModal } = useAddFile(setError);
  const { show, showStored, previewModal } = usePreview(api, 'Document preview', setError);
  const [first, ...further] = pages;

  const begin = (page: OnboardingFile) => setHeld(grouped([page]));
  const append = (page: OnboardingFile) => setHeld((now) => grouped([...now.pages, page]));
  const remove = (page: OnboardingFile) =>
    setHeld((now) => grouped(now.pages.filter((other) => other !== page)));
  const choose = () =>
    chooseFile().then(
      (page) => page && begin(page),
      (failure) => setError(friendlyError(failure)),
    );
  const look = () => {
    if (first) show(first);
    else if (saved) void showStored(saved);
  };

  function save() {
    if (!first && !saved) return setError('Capture or upload your identity document before saving.');
    void run(async () => {
      for (const [at, page] of pages.entries())
        await upload('DRIVER_DOCUMENT', type, page, { document_group_id: group, page_number: at + 1 });
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Identity Document / Passport"
      subtitle="Choose your document type, then capture or upload clear pages."
      onBack={onBack}
      error={error}
      saving={busy}
      footer={<PrimaryButton title={busy ? 'Saving…' : 'Save document'} busy={busy} onPress={save} />}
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
        savedName={saved?.file_name}
        onCapture={() => openCapture(begin, 'Capture identity document')}
        onUpload={() => void choose()}
        onPreview={first || saved?.id ? look : undefined}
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
      {first && saved ? (
        <InfoBox>This replaces the document that you sent before. Add every page of it.</InfoBox>
      ) : null}
      <SecondaryButton title="Add another page" onPress={() => void add('Capture another page', append)} />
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

const grouped = (pages: OnboardingFile[]) => ({ pages, group: randomUUID() });
