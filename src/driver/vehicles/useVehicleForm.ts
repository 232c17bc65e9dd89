import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useSent } from '../../core/sending/lostAnswer';
import { changedElsewhere, refill } from '../../core/sending/refill';
import type { PollingState } from '../../core/usePolling';
import { chooseImageFile } from '../files/choose';
import { ownAddress } from '../files/documents';
import type { Delivery, HeldFile } from '../files/fileDesk';
import { useFiles } from '../files/useFiles';
import { vehicleError, vehiclesTitle } from './vehicleError';
import {
  emptyVehicle,
  normalise,
  type VehicleErrors,
  type VehicleField,
  type VehicleForm,
  validate,
  withField,
} from './vehicleForm';
import {
  type PortalVehicle,
  type VehicleDraft,
  type VehicleList,
  vehiclePicture,
  vehicleStyle,
  vehiclesPath,
} from './vehicleRecords';

/** What follows once a vehicle is saved, and once a draft is. */
type Saved = (id: string, notice: string) => Promise<void>;
type Drafted = () => Promise<void>;

/** `before` is the list when it was sent: a vehicle that was in it already doesn't prove that this one arrived. */
type Sent = { as: 'vehicle' | 'draft'; before: VehicleList | undefined };

type Entered = {
  form: VehicleForm;
  /** As it was opened or last saved. */
  baseline: VehicleForm;
  errors: VehicleErrors;
  /** The one that is changed; null for a new one. */
  vehicle: PortalVehicle | null;
  draft: VehicleDraft | null;
  photo: HeldFile | null;
};
const nothing: Entered = {
  form: emptyVehicle,
  baseline: emptyVehicle,
  errors: {},
  vehicle: null,
  draft: null,
  photo: null,
};

const asText = (value: unknown) => (value === null || value === undefined ? '' : String(value));
const formOf = (vehicle: PortalVehicle): VehicleForm => ({
  make: vehicle.make ?? '',
  model: vehicle.model ?? '',
  colour: vehicle.colour ?? '',
  registration_number: vehicle.registration_number ?? '',
  model_year: asText(vehicle.model_year),
  passenger_capacity: asText(vehicle.passenger_capacity),
  vehicle_style: vehicleStyle(vehicle) || 'Sedan',
});

const formOfDraft = (draft?: VehicleDraft): VehicleForm => ({
  ...emptyVehicle,
  ...Object.fromEntries(Object.entries(draft?.details ?? {}).map(([key, value]) => [key, asText(value)])),
});
const same = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

const plate = (text: string | null | undefined) => text?.replace(/[^a-z\d]/gi, '').toUpperCase();

/** A vehicle as it is entered, its photo, and the two ways of saving it. */
export function useVehicleForm(api: ApiClient, list: Pick<PollingState<VehicleList>, 'peek' | 'refresh'>) {
  const saves = useFiles(api, formError, vehiclesTitle);
  const { files, run, setError, receive } = saves;
  const [entered, setEntered] = useState(nothing);
  const { lost, send, look, forget } = useSent<Sent>(run);
  const { form, baseline, vehicle, draft, photo } = entered;
  const change = (next: Partial<Entered>) => setEntered((now) => ({ ...now, ...next }));

  async function read(): Promise<VehicleList> {
    const fresh = await list.refresh();
    if (!fresh) throw new ApiError('CONNECTION_INTERRUPTED');
    return fresh;
  }

  /** What still arrives for this form doesn't get into the next one. */
  function leave() {
    files.stopWaiting();
    setError('');
    forget();
  }

  function open(next: Partial<Entered> & Pick<Entered, 'form'>) {
    leave();
    setEntered({ ...nothing, ...next, baseline: next.form });
  }

  /** Carries the photo, if there is a new one, and gives its place. */
  async function carryPhoto(): Promise<string | null> {
    if (!photo) return draft?.image_path ?? null;
    const [answer] = await files.send([photoDelivery(api, photo)]);
    return asText(answer?.storage_path) || null;
  }

  const sentAs = (as: Sent['as']): Sent => ({ as, before: list.peek().data });

  const saveDraft = (done: Drafted) =>
    send(sentAs('draft'), async () => {
      if (vehicle) throw new Error('VEHICLE_HAS_NO_DRAFT');
      const image_path = await carryPhoto();
      const { draft: saved } = await api.request(`${vehiclesPath}/draft`, 'POST', {
        details: form,
        ...(image_path && { image_path }),
        ...(draft && { draft_id: draft.id }),
      });
      const { id } = Object(saved);
      if (!id) throw new Error('DRAFT_NOT_CONFIRMED');
      change({ baseline: form, photo: null, draft: { details: {}, ...draft, id, image_path } });
      await done();
    });

  /** The photo of a vehicle that is saved already; false when it didn't arrive. */
  async function attachPhoto(id: string): Promise<boolean> {
    if (!photo) return true;
    try {
      const storage_path = await carryPhoto();
      const path = `${vehiclesPath}/${encodeURIComponent(id)}/image`;
      return Boolean((await api.request(path, 'POST', { storage_path })).confirmed);
    } catch {
      return false;
    }
  }

  function save(done: Saved) {
    const errors = validate(form);
    change({ errors });
    if (Object.keys(errors).length > 0) return setError('Please check the highlighted fields.');
    void send(sentAs('vehicle'), async () => {
      const now = vehicle && (await read()).vehicles.find(({ id }) => id === vehicle.id);
      const next = now ? refill(form, baseline, formOf(now)) : form;
      if (now && next !== form) {
        change({ form: next, baseline: formOf(now) });
        return setError(changedElsewhere);
      }
      const path = vehicle ? `${vehiclesPath}/${encodeURIComponent(vehicle.id)}` : vehiclesPath;
      const { vehicle: saved } = await api.request(path, vehicle ? 'PATCH' : 'POST', {
        details: normalise(form),
        ...(draft && { draft_id: draft.id }),
      });
      const { id } = Object(saved);
      if (!id) throw new Error('VEHICLE_SAVE_UNCONFIRMED');
      await finish(String(id), done);
    });
  }

  async function finish(id: string, done: Saved) {
    const arrived = await attachPhoto(id);
    change({ baseline: form, photo: null, draft: null });
    await done(id, arrived ? (vehicle ? changed : added) : withoutPhoto);
  }

  return {
    ...saves,
    ...entered,
    uncertain: lost !== null,
    isChanged: photo !== null || !same(form, baseline),
    picture: photo?.uri ?? vehiclePicture({ image_url: draft?.image_url ?? vehicle?.image_url }),
    leave,
    openNew: (from?: VehicleDraft) => open({ form: formOfDraft(from), draft: from ?? null }),
    edit: (of: PortalVehicle) => open({ form: formOf(of), vehicle: of }),
    onChange: (field: VehicleField, value: string) =>
      setEntered((now) => ({
        ...now,
        form: withField(now.form, field, value),
        errors: { ...now.errors, [field]: undefined },
      })),
    choosePhoto: () => void receive(chooseImageFile(files, 'photo'), (chosen) => change({ photo: chosen })),
    saveDraft,
    save,
    /** As the vehicle stands until the list holds it. */
    asSaved: (id: string): PortalVehicle => ({
      ...normalise(form),
      id,
      owner_user_id: api.session?.user.id,
      vehicle_status: 'PENDING',
      link_status: 'PENDING',
      can_go_online: false,
    }),

    /** After a lost answer: what did arrive is gone on with, and isn't sent twice. */
    check: (saved: Saved, drafted: Drafted) =>
      look(async ({ as, before }) => {
        const now = await read();
        const isNew = ({ id }: { id: string }, known: readonly { id: string }[] = []) =>
          known.every((each) => each.id !== id);
        const isKept = (each: VehicleDraft) =>
          (draft ? each.id === draft.id : isNew(each, before?.drafts)) && same(formOfDraft(each), form);
        const isSaved = (each: PortalVehicle) =>
          vehicle
            ? each.id === vehicle.id && same(normalise(formOf(each)), normalise(form))
            : isNew(each, before?.vehicles) &&
              plate(each.registration_number) === plate(form.registration_number);
        if (as === 'draft' && now.drafts.some(isKept)) return drafted();
        const arrived = as === 'vehicle' && now.vehicles.find(isSaved);
        if (arrived) return finish(arrived.id, saved);
        setError('Nothing has arrived yet. Your entries are still here: save them again.');
      }),
  };
}
export type VehicleFormState = ReturnType<typeof useVehicleForm>;

const changed = 'Vehicle changes submitted for review.';
const added = 'Vehicle details saved. Your vehicle must be approved before it can be used for trips.';
const withoutPhoto =
  'Vehicle saved for review, but the optional image was not confirmed. You can add it later.';

const formError = (failure: unknown) =>
  Object(failure).message === 'UPLOAD_REQUEST_INVALID' && !(failure instanceof ApiError)
    ? 'Could not open the photo library.'
    : vehicleError(failure);

const photoDelivery = (api: ApiClient, file: HeldFile): Delivery => ({
  file,
  as: 'vehicle photo',
  sign: () => ownAddress(api.request(`${vehiclesPath}/image/sign`, 'POST', { mime_type: file.mimeType })),
  // What takes the photo is another call.
  record: async (storage_path) => ({ storage_path }),
});
