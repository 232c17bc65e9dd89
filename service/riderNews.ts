import { push } from './pushes.ts';
import { afterStep, type Step } from './trip/machine.ts';
import { vehicleOf } from './trip/vehicles.ts';
import { users } from './world.ts';

// Riders wait with the phone in a pocket: they hear of whatever they would come to the door for, or wait there in vain.

type News = Step | 'findNoCompany' | 'handOver' | 'failDelivery' | 'breakDown' | 'endDelivery';
const news: Partial<Record<News, readonly [title: string, body: string]>> = {
  assign: ['A driver has accepted', 'Open VURO to see who comes, and when.'],
  arrive: ['Your driver has arrived', 'Check driver and plate first.'],
  release: ['Your driver won’t come after all', 'Open VURO to see how your request goes on.'],
  giveUp: ['No driver accepted', 'Open VURO to ask again.'],
  findNoCompany: ['Nobody shares your ride', 'Open VURO to look again, or to ride alone.'],
  handOver: ['Your parcel was delivered', 'The recipient has it, and gave the courier the PIN.'],
  failDelivery: [
    'Your parcel is coming back',
    'The courier brings it to the sender’s door and needs the return PIN. Open VURO to see it.',
  ],
  breakDown: [
    'The vehicle broke down: your parcel is coming back',
    'VURO arranges the way back. Whoever brings it needs the return PIN. Open VURO to see it.',
  ],
  endDelivery: ['VURO ended your delivery', 'Open VURO to see what that means for your parcel and money.'],
};

/** Somebody who was late may still come to the door. */
export function tellLeftOut(riderId: string) {
  const rider = users.get(riderId);
  if (rider)
    push(rider, 'Your shared ride goes on without you', 'You pay nothing for it. Open VURO to go on.');
}

afterStep((job, step) => tellRider(step, job.rider_user_id, job.driver_user_id, { job_id: job.id }));

export function tellRider(step: News, riderId: string, driverId: string | null, data = {}) {
  const rider = users.get(riderId);
  const driver = users.get(driverId ?? '');
  const [title, body] = news[step] ?? [];
  if (!rider || !title || !body) return;
  const plate = driver && vehicleOf(driver).registration_number;
  push(rider, title, plate ? `${plate}. ${body}` : body, data);
}
