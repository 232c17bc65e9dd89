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

/** Once that parcel is requested, the form begins empty. */
export const forgetParcel = (owner: string) => typed.delete(owner);
