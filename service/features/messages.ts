import { forUsers } from '../sessions.ts';
import { messagesOf, sendMessage } from '../trip/messages.ts';
import { ownRide } from '../trip/rides.ts';

// What rider and driver write to each other on the way to the pickup.
export const routes = [
  forUsers('GET', '/v1/jobs/:id/messages', (call) => messagesOf(ownRide(call), call.user, call.query)),
  forUsers('POST', '/v1/jobs/:id/messages', (call) => sendMessage(ownRide(call), call.user, call.json)),
];
