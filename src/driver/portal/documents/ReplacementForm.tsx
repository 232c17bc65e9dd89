import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import type { Picture } from '../../../platform/files/picture';
import { askPermission } from '../../../platform/permissions';
import { LiveSelfie } from '../../../ui/pictures/LiveSelfie';
import { chooseFile, chooseImageFile } from '../../files/choose';
import { ExpiryField } from '../../files/ExpiryField';
import type { HeldFile } from '../../files/fileDesk';
import { SendFileForm } from '../../files/SendFileForm';
import { type FindSent, useSendOnce } from '../../files/useSendOnce';
import type { Replaceable } from './documentRecords';
import { documentsTitle, replacementDelivery, replacementError, replacementProblem } from './replacement';

const titles = {
  PRDP: 'Upload New PrDP',
  CRIMINAL_SCREENING: 'Upload New Criminal Record Check',
  PROFILE_PHOTO: 'Submit Driver Photo',
} satisfies Record<Replaceable, string>;

type Props = {
  api: ApiClient;
  type: Replaceable;
  /** Opens the camera or the photo library at once. */
  start?: 'library' | 'camera';
  /** Looks whether the backend has the document by now. */
  onCheck: FindSent;
  onSubmitted: () => Promise<void>;
  onClose: () => void;
};

/** Where a driver sends a document or photo that is to replace the approved one. */
export function ReplacementForm({ api, type, start, onCheck, onSubmitted, onClose }: Props) {
  const form = useSendOnce(api, replacementError, documentsTitle);
  const { files, receive, setError } = form;
  const [file, setFile] = useState<HeldFile | null>(null);
  const [expires, setExpires] = useState('');
  const [camera, setCamera] = useState(false);
  const photo = type === 'PROFILE_PHOTO';

  const pick = () => void receive((photo ? chooseImageFile : chooseFile)(files, 'document'), setFile);
  async function capture() {
    setError('');
    const permission = await askPermission('camera').catch(() => null);
    if (permission?.status === 'granted') setCamera(true);
    else setError('Allow camera or photo access in your phone settings.');
  }
  const begin = useEffectEvent(() => {
    if (start === 'library') pick();
    if (start === 'camera') void capture();
  });
  useEffect(() => {
    const timer = setTimeout(begin);
    return () => clearTimeout(timer);
  }, []);

  const take = (picture: Picture) => {
    setCamera(false);
    form.receiveTaken('document', { ...picture, fileName: 'driver-photo.jpg' }, setFile);
  };

  function submit() {
    if (!file) return;
    const problem = replacementProblem(type, file, expires);
    if (problem) return setError(problem);
    void form.send(replacementDelivery(api, type, file, expires), expires, onSubmitted);
  }

  const check = () =>
    form.check(onCheck, onSubmitted, 'Check your refreshed documents before submitting the same file again.');

  return (
    <>
      <SendFileForm
        title={titles[type]}
        intro="Your current approved document stays separate while the new submission is reviewed."
        file={file}
        ways={[
          { title: file ? 'Change file' : 'Choose file', icon: 'upload', onPress: pick },
          ...(photo
            ? [{ title: 'Capture a photo', icon: 'camera' as const, onPress: () => void capture() }]
            : []),
        ]}
        preparing={form.preparing}
        busy={form.busy}
        sent={form.sent}
        stages={['Preparing a private upload…', 'Uploading document…', 'Confirming submission…']}
        error={form.error}
        submit="Submit for review"
        onSubmit={submit}
        check={form.uncertain ? { title: 'Check submission status', onPress: () => void check() } : undefined}
        onCancel={onClose}
      >
        {photo ? null : (
          <ExpiryField
            label="Expiry date (YYYY-MM-DD)"
            aria-label="Document expiry date"
            placeholder="2028-01-31"
            value={expires}
            onChange={setExpires}
          />
        )}
      </SendFileForm>
      {camera ? (
        <LiveSelfie
          quality={0.86}
          onTaken={take}
          onClose={() => setCamera(false)}
          onFail={() => {
            setCamera(false);
            setError('Could not open your files or camera. Try again.');
          }}
        />
      ) : null}
    </>
  );
}
