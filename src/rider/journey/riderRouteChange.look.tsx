import { sampleRequest, sampleStop } from '../../trip/sampleRequest';
import { ago } from '../../trip/sampleRide';
import type { RouteRequest } from '../../trip/useRouteRequest';
import type { Looks } from '../../ui/look/Stage';
import { JourneyPage } from './journeyKit';
import { RiderRouteChange } from './RiderRouteChange';
import type { RouteMode } from './usePlaceDrafts';

const press = () => undefined;
const address = 'Clicks Pharmacy, Campus Square, Melville, Johannesburg';
function page(changes: Partial<RouteRequest>, mode: RouteMode = 'stops', text = '', chosen = false) {
  const request: RouteRequest = { ...sampleRequest, role: 'rider', ...changes };
  const title = mode === 'destination' ? 'Change destination' : 'Add stop';
  return (
    <JourneyPage title={title} onBack={press}>
      <RiderRouteChange
        request={request}
        stops={[]}
        mode={mode}
        draft={{ text, point: chosen ? { lat: -26.18, lng: 28.02, address } : null }}
        onDraft={press}
        onDone={press}
      />
    </JourneyPage>
  );
}

export default {
  'a stop is looked for': page({}),
  'a stop is chosen': page({}, 'stops', address, true),
  'all stops used': page({ full: true, used: 3 }),
  'own, to be sent': page({
    change: sampleStop,
    mine: true,
    revised: { of: 'c1', seconds: 1100, metres: 12_430 },
  }),
  'of the driver': page({ change: { ...sampleStop, requester_confirmed_at: ago(5) }, sent: true }),
  'own, sent': page({
    change: { ...sampleStop, requester_confirmed_at: ago(5) },
    mine: true,
    sent: true,
  }),
  'of the driver, whose fare changed': page({
    change: { ...sampleStop, quoted_total_before_cents: 1, requester_confirmed_at: ago(5) },
    sent: true,
  }),
  agreed: page({ answered: true, ended: 'The stop is agreed. The new fare is R219.00.' }),
  'destination, out of date': page({ fresh: false, blocked: true, doubt: true }, 'destination', 'Rosebank'),
} satisfies Looks;
