import { boolean, object } from 'valibot';
import { carryOut, outcomeOf } from '../core/commands.ts';
import { read } from '../core/read.ts';
import { route } from '../core/router.ts';
import { changeSharing, monitorContract, pauseSharing, rideMonitor } from '../family/monitor.ts';
import { forRiders } from '../sessions.ts';

const path = '/v1/me/family/ride-monitor';

// Who follows whose ride home.
export const routes = [
  forRiders('GET', '/v1/me/family/:id/ride-monitor', ({ user, params, query }) =>
    rideMonitor(user, params.id, query),
  ),
  forRiders('POST', `${path}/commands`, ({ user, json }) =>
    carryOut(user, monitorContract, json, () => changeSharing(user, json)),
  ),
  forRiders('GET', `${path}/requests/:id`, ({ user, params }) => outcomeOf(user, monitorContract, params.id)),

  route('POST', '/local/family-sharing', ({ json }) => {
    const { paused } = read(object({ paused: boolean() }), json);
    pauseSharing(paused);
    return { paused };
  }),
];
