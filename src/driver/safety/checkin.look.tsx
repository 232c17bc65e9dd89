import type { Looks } from '../../ui/look/Stage';
import { CheckinView } from './CheckinView';

const ignore = () => undefined;
const page = {
  checkin: {
    id: 'c1',
    signal_type: 'PROLONGED_STOP',
    trip: {
      pickup: '12 Jan Shoba Street, Hatfield',
      destination: 'Menlyn Park, Atterbury Road',
      duration_minutes: 34,
    },
  },
  phase: 'entry',
  pin: '',
  busy: false,
  error: '',
  onPin: ignore,
  onConfirm: ignore,
  onReturn: ignore,
  onSafety: ignore,
} as const;

export default {
  entry: <CheckinView {...page} />,
  'no trip': <CheckinView {...page} checkin={{ id: 'c1' }} pin="1234" />,
  incorrect: (
    <CheckinView
      {...page}
      phase="incorrect"
      pin="1234"
      error="Connection interrupted. Refresh to check what was saved before trying again."
    />
  ),
  resolved: <CheckinView {...page} phase="resolved" />,
  received: <CheckinView {...page} phase="received" />,
} satisfies Looks;
