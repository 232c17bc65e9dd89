import { useState } from 'react';
import { askPermission } from '../../../platform/permissions';
import { openAppSettings } from '../../../platform/settings';
import { useAsk } from '../../../ui/layers/useAsk';
import { LiveSelfie } from '../../../ui/pictures/LiveSelfie';
import { chooseImageFile, unnamedPhoto } from '../../files/choose';
import type { AccountEditor } from './useAccountEditor';

/** A photo of the driver, taken now or chosen from the phone; `camera` stands somewhere on the page. */
export function useNewPhoto({ photos, takePhoto }: Pick<AccountEditor, 'photos' | 'takePhoto'>) {
  const ask = useAsk();
  const [open, setOpen] = useState(false);

  async function openCamera() {
    const permission = await askPermission('camera').catch(() => null);
    if (permission?.status === 'granted') return setOpen(true);
    const answer = await ask({
      title: 'Permission needed',
      text: 'Enable photo access for VURO in your phone settings.',
      answers: [
        { id: 'settings', title: 'Open Settings' },
        { id: 'later', title: 'Not now' },
      ],
    });
    if (answer === 'settings') await openAppSettings();
  }

  async function choose() {
    const way = await ask({
      title: 'Change display image',
      text: 'Choose a photo source.',
      answers: [
        { id: 'camera', title: 'Take photo' },
        { id: 'library', title: 'Choose from gallery' },
        { id: 'none', title: 'Cancel' },
      ],
    });
    if (way === 'camera') await openCamera();
    if (way === 'library')
      await photos.receive(chooseImageFile(photos.files, 'photo', undefined, 'driver'), takePhoto);
  }

  return {
    choose: () => void choose(),
    camera: open ? (
      <LiveSelfie
        quality={0.86}
        onTaken={(picture) => {
          setOpen(false);
          photos.receiveTaken('photo', { ...picture, fileName: unnamedPhoto('driver') }, takePhoto);
        }}
        onClose={() => setOpen(false)}
        onFail={(reason) => {
          setOpen(false);
          photos.setError(reason);
        }}
      />
    ) : null,
  };
}
