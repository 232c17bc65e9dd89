import type { Looks } from '../../ui/look/Stage';
import { RiderMenuDrawer } from './RiderMenuDrawer';
import { RiderMenuEntry } from './RiderMenuEntry';
import { RiderRatingSheet } from './RiderRatingSheet';
import type { RiderMenuProfile } from './riderMenuProfile';

const press = () => undefined;
const drawer = { onClose: press, onProfile: press, onRating: press, onOpen: press, onLogOut: press };
const sheet = { onClose: press, onRetry: press };
const thandi: RiderMenuProfile = {
  owner: 'u1',
  name: 'Thandi Mokoena',
  photo: null,
  rating: { state: 'RATED', score: 4.8, count: 12 },
};
const unavailable: RiderMenuProfile = { ...thandi, rating: { state: 'UNAVAILABLE' } };

export default {
  drawer: <RiderMenuDrawer {...drawer} profile={thandi} state="ready" />,
  'drawer without profile': <RiderMenuDrawer {...drawer} profile={null} state="error" />,
  rating: <RiderRatingSheet {...sheet} profile={thandi} state="ready" />,
  'rating loading': <RiderRatingSheet {...sheet} profile={null} state="loading" />,
  'rating unavailable': <RiderRatingSheet {...sheet} profile={unavailable} state="error" />,
  work: <RiderMenuEntry page="work" onBack={press} onBusiness={press} />,
  earn: <RiderMenuEntry page="earn" onBack={press} onBusiness={press} />,
} satisfies Looks;
