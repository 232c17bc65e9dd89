import { ago, ride } from '../../trip/sampleRide';
import type { Looks } from '../../ui/look/Stage';
import { JourneyPage } from './journeyKit';
import { RouteChangeView } from './RiderRouteChange';
import type { RouteChangeState } from './useRouteChange';

const press = () => undefined;
const address = 'Clicks Pharmacy, Campus Square, Melville, Johannesburg';
const change = {
  id: 'c1',
  change_kind: 'ADD_STOP',
  proposed_stops: [{ lat: -26.18, lng: 28.02, address }],
  quoted_total_before_cents: 18_450,
  quoted_total_after_cents: 21_900,
  transport_fare_delta_cents: 3450,
  expires_at: ago(-94),
};
const page = (changes: Partial<RouteChangeState>, text = '', chosen = false) => (
  <JourneyPage title={changes.mode === 'destination' ? 'Change destination' : 'Add stop'} onBack={press}>
    <RouteChangeView
      job={{ ...ride, job_status: 'IN_PROGRESS' }}
      mode="stops"
      used={1}
      change={undefined}
      own={false}
      sent={false}
      fareHolds
      routeHolds
      revised={null}
      fresh
      blocked={false}
      busy={false}
      full={false}
      held={false}
      uncertain={false}
      message=""
      forgetRevised={press}
      preview={press}
      mutate={press}
      reconcile={press}
      draft={{ text, point: chosen ? { lat: -26.18, lng: 28.02, address } : null }}
      onDraft={press}
      {...changes}
    />
  </JourneyPage>
);

export default {
  'a stop is looked for': page({}),
  'a stop is chosen': page({}, address, true),
  'all stops used': page({ full: true, used: 3 }),
  'own, to be sent': page({
    change,
    own: true,
    revised: { of: 'c1', seconds: 1100, metres: 12_430 },
    message: 'Review this saved preview before sending it to your driver.',
  }),
  'of the driver, whose fare changed': page({ change, sent: true, fareHolds: false }),
  'destination, out of date': page(
    { mode: 'destination', fresh: false, blocked: true, uncertain: true },
    'Rosebank',
  ),
} satisfies Looks;
