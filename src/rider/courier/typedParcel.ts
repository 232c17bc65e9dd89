import { isActive, type Job } from '../../core/records/trip';
import type { CourierForm } from '../../courier/form';

const emptyForm: CourierForm = {
  tier: 'CAR_COURIER',
  payer: null,
  passengers: 0,
  pickup: null,
  destination: null,
  sender: '',
  senderPhone: '',
  recipient: '',
  recipientPhone: '',
  description: '',
  weight: '1000',
};

/** When a request is refused, the form opens anew. The rider doesn't have to type everything again. */
const typed = new Map<string, CourierForm>();

/** What this rider has typed of the parcel that they want to send. */
export const typedParcel = (owner: string): CourierForm => typed.get(owner) ?? emptyForm;

export function keepParcel(owner: string, form: CourierForm): CourierForm {
  typed.set(owner, form);
  return form;
}

/** The parcel that each rider requested last, as they typed it. */
const requested = new Map<string, { id: string; form: CourierForm }>();

/** Once that parcel is requested, the form begins empty. */
export function handInParcel(owner: string, id: string) {
  const form = typed.get(owner);
  if (form) requested.set(owner, { id, form });
  typed.delete(owner);
}

/** If no courier was found for it, its sender can ask again without typing everything once more. */
export function takeParcelBack(owner: string, trips: readonly Pick<Job, 'id' | 'job_status'>[]) {
  const last = requested.get(owner);
  const trip = trips.find(({ id }) => id === last?.id);
  if (!last || !trip || isActive(trip)) return;
  requested.delete(owner);
  if (trip.job_status === 'NO_DRIVER_FOUND' && !typed.has(owner)) keepParcel(owner, last.form);
}
