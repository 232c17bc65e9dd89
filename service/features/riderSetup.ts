import { forRiders } from '../sessions.ts';
import { photoAddress } from '../world.ts';

export const routes = [
  forRiders('POST', '/v1/rider/onboarding/status', ({ user, origin }) => ({
    contract: 'VURO_PROFILE_SETUP_1',
    ready: true,
    photo: user.photo
      ? { status: 'SAVED', id: user.photo.id, url: photoAddress(origin, user) }
      : { status: 'MISSING' },
    device: {
      current_device_bound: user.anyDevice,
      registered: user.anyDevice,
      recovery_required: false,
      recovery_status: null,
    },
    completed: user.photo !== null && user.anyDevice,
  })),
];
