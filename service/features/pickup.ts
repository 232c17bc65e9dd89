import { forDrivers, forRiders } from '../sessions.ts';
import { issuePin } from '../trip/driving.ts';
import { checkOf, confirmDetails, preferConversation, reportMismatch, riderPhoto } from '../trip/pickup.ts';
import { ownRide } from '../trip/rides.ts';

export const routes = [
  forRiders('GET', '/v1/jobs/:id/pickup-safety', (call) => checkOf(ownRide(call))),
  forRiders('POST', '/v1/jobs/:id/pickup-safety/confirm-details', (call) => confirmDetails(ownRide(call))),
  forRiders('POST', '/v1/jobs/:id/pickup-safety/report-mismatch', (call) => reportMismatch(ownRide(call))),
  forRiders('POST', '/v1/jobs/:id/start-pin', (call) => issuePin(ownRide(call))),
  forRiders('PATCH', '/v1/jobs/:id/conversation-preference', (call) => ({
    job: preferConversation(ownRide(call), call.json),
  })),

  forDrivers('GET', '/v1/driver/jobs/:id/rider-profile', (call) => {
    const job = ownRide(call);
    return { job_id: job.id, photo: riderPhoto(job, call.origin) };
  }),
];
