import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Field } from '../../ui/base/Field';
import { useCaptureModal } from '../files/CameraCapture';
import { chooseFile, chooseImageFile } from '../files/choose';
import { documentDelivery, ownAddress } from '../files/documents';
import { ExpiryField } from '../files/ExpiryField';
import type { Delivery, HeldFile } from '../files/fileDesk';
import { isAccepted, isTooLarge } from '../files/fileRules';
import { SendFileForm } from '../files/SendFileForm';
import { type FindSent, useSendOnce } from '../files/useSendOnce';
import type { Requirement } from './requirements';
import { vehicleError, vehiclesTitle } from './vehicleError';

type Props = {
  api: ApiClient;
  vehicleId: string;
  requirement: Requirement;
  /** Opens the camera or the phone's files at once. */
  start: 'camera' | 'files';
  /** Looks whether the backend has the document by now. */
  onCheck: FindSent;
  onUploaded: () => Promise<void>;
  onClose: () => void;
};

/** Where one document or photo of a vehicle is sent. */
export function VehicleUpload({ api, vehicleId, requirement, start, onCheck, onUploaded, onClose }: Props) {
  const form = useSendOnce(api, vehicleError, vehiclesTitle);
  const { files, receive, setError } = form;
  const [file, setFile] = useState<HeldFile | null>(null);
  const [expires, setExpires] = useState('');
  const [insurer, setInsurer] = useState('');
  const [policy, setPolicy] = useState('');
  const { openCapture, cameraModal } = useCaptureModal(form);
  const { title, type, view, provider } = requirement;
  const photo = Boolean(view);

  const pick = () => void receive((photo ? chooseImageFile : chooseFile)(files, 'document'), setFile);
  function capture() {
    setError('');
    openCapture(setFile, `Capture ${title.toLowerCase()}`);
  }
  const begin = useEffectEvent(() => (start === 'camera' ? capture() : pick()));
  useEffect(() => {
    const timer = setTimeout(begin);
    return () => clearTimeout(timer);
  }, []);

  function upload() {
    if (!file) return;
    if (!isAccepted(file, photo)) return setError('Choose a supported image or PDF document.');
    if (isTooLarge(file)) return setError(vehicleError(new Error('FILE_TOO_LARGE')));
    if (expires && !/^\d{4}-\d\d-\d\d$/.test(expires))
      return setError('Enter the expiry date as YYYY-MM-DD.');
    const details = {
      vehicle_id: vehicleId,
      ...(provider && { provider }),
      ...(type === 'INSURANCE' && { provider: insurer.trim(), provider_reference: policy.trim() }),
      ...(view && { photo_view: view }),
      ...(expires && { expires_at: expires }),
    };
    const delivery = confirmed(documentDelivery(api, 'VEHICLE_DOCUMENT', type, file, details));
    void form.send(delivery, expires, onUploaded);
  }

  const check = () =>
    form.check(onCheck, onUploaded, 'Check your refreshed documents to avoid duplicate submissions.');

  return (
    <>
      <SendFileForm
        title={`Upload ${title}`}
        intro="PDF or JPG, PNG, HEIC/HEIF images. Maximum size is provided by the upload service."
        file={file}
        ways={[
          { title: photo ? 'Choose a photo' : 'Choose file', icon: 'upload', onPress: pick },
          { title: 'Take Photo', icon: 'camera', onPress: capture },
        ]}
        preparing={form.preparing}
        busy={form.busy}
        sent={form.sent}
        stages={['Preparing secure upload…', 'Uploading file…', 'Confirming upload…']}
        error={form.error}
        submit="Upload for Review"
        onSubmit={upload}
        check={
          form.uncertain ? { title: 'Refresh to verify upload', onPress: () => void check() } : undefined
        }
        onCancel={onClose}
      >
        {type === 'INSURANCE' ? (
          <>
            <Field
              label="Insurance provider"
              placeholder="Insurance provider (if available)"
              value={insurer}
              onChangeText={setInsurer}
            />
            <Field
              label="Policy number"
              placeholder="Policy number (if available)"
              value={policy}
              onChangeText={setPolicy}
            />
          </>
        ) : null}
        {photo ? null : (
          <ExpiryField
            label="Expiry date"
            placeholder="Expiry date, if applicable (YYYY-MM-DD)"
            value={expires}
            onChange={setExpires}
          />
        )}
      </SendFileForm>
      {cameraModal}
    </>
  );
}

const confirmed = (delivery: Delivery): Delivery => ({
  ...delivery,
  sign: () => ownAddress(delivery.sign()),
  async record(path) {
    const answer = await delivery.record(path);
    if (!Object(answer.document).id) throw new Error('UPLOAD_CONFIRMATION_MISSING');
    return answer;
  },
});
