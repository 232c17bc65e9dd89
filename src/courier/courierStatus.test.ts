import { courierStatusLabel } from './courierStatus';

test.each([
  [{ delivered_unpaid: true, delivery_completed: true }, 'Delivered · payment outstanding'],
  [{ returned_unpaid: true, return_completed: true }, 'Returned · payment outstanding'],
  [{ return_completed: true, return_required: true }, 'Returned to sender'],
  [{ return_required: true }, 'Returning to sender'],
  [{ return_required: true, return_verified: true }, 'Return verified'],
  [{ delivery_completed: true }, 'Delivered'],
  [{ return_verified: true }, 'Delivery in progress'],
])('%j reads "%s"', (delivery, text) => {
  expect(courierStatusLabel({ job_status: 'IN_PROGRESS' }, delivery)).toBe(text);
});
