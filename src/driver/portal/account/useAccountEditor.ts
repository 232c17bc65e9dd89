import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { useOutcome } from '../../../core/outcomes';
import { driverSectionTitle } from '../../../core/records/accountSections';
import { useSent } from '../../../core/sending/lostAnswer';
import { changedElsewhere } from '../../../core/sending/refill';
import { useNewest } from '../../../core/useNewest';
import type { PollingState } from '../../../core/usePolling';
import type { HeldFile } from '../../files/fileDesk';
import { useFiles, useSavePress } from '../../files/useFiles';
import type { PortalAccount } from '../portalRecords';
import {
  type AccountForm,
  accountForm,
  type EditSection,
  refilled,
  saveCall,
  savedTexts,
} from './accountForm';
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

const title = driverSectionTitle('portal-account');

type Options = { onBegin: () => void; onProfileChanged: () => void };

/** One part of the account at a time, from its "Edit" until it is saved or left. */
export function useAccountEditor(
  api: ApiClient,
  account: PollingState<PortalAccount>,
  { onBegin, onProfileChanged }: Options,
) {
  const photos = useFiles(api, changeError, title);
  const say = useOutcome(title);
  const { files, saving, error, run, setError } = photos;
  const [edit, setEdit] = useState<Edit | null>(null);
  const [told, setTold] = useState<Told | null>(null);
  const { lost, ...sent } = useSent<Edit>(run);
  /** Something was sent since the account was read. */
  const [outdated, setOutdated] = useState(false);
  const openings = useNewest();

  async function reread() {
    const fresh = await account.refresh();
    if (fresh) setOutdated(false);
    return fresh;
  }
  async function read() {
    const now = await reread();
    if (!now) throw new ApiError('DRIVER_PORTAL_UNAVAILABLE');
    return now;
  }

  /** A form never opens with old values: the driver would join a new account number to the old bank. */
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
    sent.forget();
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

  /** What the driver has typed, over the account as it is now. */
  async function renewed(edit: Edit): Promise<Edit> {
    const opened = await read();
    return { ...edit, opened, form: refilled(edit.section, edit.form, edit.opened, opened) };
  }

  const save = () => {
    if (!edit) return;
    const { section } = edit;
    void sent.send(edit, async () => {
      const now = await renewed(edit);
      if (now.form !== edit.form) {
        setEdit(now);
        return setError(changedElsewhere);
      }
      setOutdated(true);
      await send(now);
      setEdit(null);
      setTold({ section, text: savedTexts[section], mood: 'good' });
      say(savedTexts[section]);
      await reread();
      if (section === 'profile') onProfileChanged();
    });
  };

  const checkSaved = () =>
    void sent.look(async (edit) => {
      setEdit(await renewed(edit));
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
    uncertain: lost !== null,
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
      sent.forget();
      if (outdated) void reread();
    },
  };
}
export type AccountEditor = ReturnType<typeof useAccountEditor>;
