import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { useNewest } from '../../../core/useNewest';
import type { PollingState } from '../../../core/usePolling';
import type { HeldFile } from '../../files/fileDesk';
import { useFiles, useSavePress } from '../../files/useFiles';
import type { PortalAccount } from '../portalRecords';
import { type AccountForm, accountForm, type EditSection, saveCall, savedTexts } from './accountForm';
import { changeError, photoDelivery, photoProblem } from './displayPhoto';

export type Edit = {
  section: EditSection;
  form: AccountForm;
  /** The account as it was when the form opened. */
  opened: PortalAccount;
  photo: HeldFile | null;
};

/** What became of one part, said on its card. */
export type Told = { section: EditSection; text: string; mood: 'good' | 'bad' | 'info' };

type Options = { onBegin: () => void; onProfileChanged: () => void };

/** One part of the account at a time, from its "Edit" until it is saved or left. */
export function useAccountEditor(
  api: ApiClient,
  account: PollingState<PortalAccount>,
  { onBegin, onProfileChanged }: Options,
) {
  const photos = useFiles(api, changeError);
  const { files, saving, error, run, setError } = photos;
  const [edit, setEdit] = useState<Edit | null>(null);
  const [told, setTold] = useState<Told | null>(null);
  // A save may have reached the account although it failed: nothing is sent again before the account was read.
  const [uncertain, setUncertain] = useState(false);
  const [outdated, setOutdated] = useState(false);
  const openings = useNewest();

  async function reread() {
    const fresh = await account.refresh();
    if (fresh) setOutdated(false);
    return fresh;
  }

  /** With old values in it, a form would join a new account number to the old bank. */
  async function begin(section: EditSection) {
    onBegin();
    const still = openings.begin();
    if (outdated) setTold({ section, text: 'Loading your account…', mood: 'info' });
    const opened = outdated ? await reread() : account.data;
    if (!still()) return;
    if (!opened) {
      setTold({ section, text: changeError(new ApiError('DRIVER_PORTAL_UNAVAILABLE')), mood: 'bad' });
      return;
    }
    setEdit({ section, form: accountForm(opened), opened, photo: null });
    setTold(null);
    setError('');
    setUncertain(false);
  }

  async function send({ section, form, opened, photo }: Edit) {
    if (section === 'image') {
      if (!photo) throw new Error('PHOTO_MISSING');
      await files.send([photoDelivery(api, photo)]);
      return;
    }
    const call = saveCall(section, form, opened);
    if (call) await api.request(call[0], 'PATCH', call[1]);
  }

  const save = () =>
    void run(async () => {
      if (!edit || uncertain) return;
      try {
        await send(edit);
      } catch (failure) {
        if (failure instanceof ApiError && failure.uncertain) {
          setUncertain(true);
          setOutdated(true);
        }
        throw failure;
      }
      setOutdated(true);
      setEdit(null);
      setTold({ section: edit.section, text: savedTexts[edit.section], mood: 'good' });
      await reread();
      if (edit.section === 'profile') onProfileChanged();
    });

  const checkSaved = () =>
    void run(async () => {
      const opened = await reread();
      if (!opened) throw new ApiError('DRIVER_PORTAL_UNAVAILABLE');
      // From now on, a name has changed that differs from these.
      setEdit((now) => now && { ...now, opened });
      setUncertain(false);
      setError(
        'Review the refreshed details to confirm whether your change was saved. Do not submit an identical bank change until you have checked.',
      );
    });

  const savePhoto = useSavePress(photos, save);
  return {
    photos,
    edit,
    told,
    busy: saving,
    error,
    uncertain,
    begin: (section: EditSection) => void begin(section),
    change: (values: Partial<AccountForm>) =>
      setEdit((now) => now && { ...now, form: { ...now.form, ...values } }),
    takePhoto(photo: HeldFile) {
      const problem = photoProblem(photo);
      if (!problem) setEdit((now) => now && { ...now, photo });
      setError(problem);
    },
    save: edit?.section === 'image' ? savePhoto : save,
    checkSaved,
    close() {
      if (saving) return;
      // A photo that is still being read belongs to this form.
      files.stopWaiting();
      setEdit(null);
      setError('');
      setUncertain(false);
    },
  };
}
export type AccountEditor = ReturnType<typeof useAccountEditor>;
