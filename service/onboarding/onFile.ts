import { vehicleOf } from '../trip/vehicles.ts';
import type { User } from '../world.ts';
import { type Application, applicationOf } from './application.ts';
import { fillIn } from './sample.ts';

/** What the company has of a driver. Whoever was made active for a demo counts as having sent it all, too. */
export function onFile(driver: User): Application {
  const application = applicationOf(driver);
  if (driver.driver?.status !== 'ACTIVE' || application.submitted) return application;
  const approved = { status: 'APPROVED', review_note: null } as const;
  const { id, make, model, passenger_capacity, colour, registration_number } = vehicleOf(driver);
  application.vehicle ??= {
    ...approved,
    ...{ id, make, model, passenger_capacity, colour, registration_number },
    model_year: 2023,
    vehicle_style: 'Other',
  };
  fillIn(driver);
  for (const sent of [...application.documents, application.vehicle]) Object.assign(sent, approved);
  Object.assign(application, { submitted: true, sample: true });
  return application;
}
