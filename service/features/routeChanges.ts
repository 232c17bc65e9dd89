/*
 * Gives users the HTTP side of changing a ride's route: listing the changes, previewing one,
 * submitting it and resolving it. Each handler takes the ride from ownRide first and leaves the
 * rules to the trip modules, adding little more than the shape of the answer.
 */
import { forUsers } from '../sessions.ts';
import { changesOf } from '../trip/proposals.ts';
import { ownRide } from '../trip/rides.ts';
import { previewChange, resolveChange, submitChange } from '../trip/routeChanges.ts';

// Another stop or another destination for a ride that has its driver.
export const routes = [
  forUsers('GET', '/v1/jobs/:id/route-changes', (call) => {
    const job = ownRide(call);
    return { job_id: job.id, route_changes: changesOf(job) };
  }),
  forUsers('POST', '/v1/jobs/:id/route-change-preview', (call) =>
    previewChange(call.user, ownRide(call), call.json),
  ),
  forUsers('POST', '/v1/jobs/:id/route-changes/:change/submit', (call) => ({
    route_change: submitChange(call.user, ownRide(call), call.params.change),
  })),
  forUsers('POST', '/v1/jobs/:id/route-changes/:change/resolve', (call) => ({
    route_change: resolveChange(call.user, ownRide(call), call.params.change, call.json),
  })),
];
