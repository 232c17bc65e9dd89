import type { ComponentProps } from 'react';
import type { Looks } from '../../ui/look/Stage';
import { SecureProfileView } from './SecureProfileView';

const press = () => undefined;
const photo = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><path fill="#8fb3e8" d="M0 0h10v10H0z"/><circle fill="#5b3a26" cx="5" cy="4" r="2"/><path fill="#243b63" d="M1 10a4 3.6 0 0 1 8 0"/></svg>',
)}`;

const view = (props: Partial<ComponentProps<typeof SecureProfileView>>) => (
  <SecureProfileView
    state="photo"
    photoSaved={false}
    reason=""
    busy={false}
    recoveryRequired={false}
    onCamera={press}
    onRetake={press}
    onUsePhoto={press}
    onDevice={press}
    onSettings={press}
    onRecovery={press}
    onHelp={press}
    onSignOut={press}
    onRefresh={press}
    {...props}
  />
);

const saved = { photoSaved: true, photoUri: photo };
export default {
  photo: view({}),
  permission: view({ state: 'permission' }),
  rejected: view({ state: 'rejected', reason: 'Take off your sunglasses.' }),
  review: view({ state: 'review', reviewUri: photo }),
  uploading: view({ state: 'uploading', reviewUri: photo, busy: true }),
  'upload-error': view({ state: 'upload-error', reviewUri: photo }),
  device: view({ state: 'device', ...saved, onExistingTrips: press }),
  authenticating: view({ state: 'authenticating', ...saved, busy: true }),
  'no-lock': view({ state: 'no-lock', ...saved }),
  'binding-error': view({ state: 'binding-error', ...saved, photoUri: 'data:image/png;base64,AAAA' }),
  recovery: view({ state: 'recovery', ...saved, recoveryRequired: true }),
  'recovery without a photo': view({ state: 'recovery', recoveryRequired: true }),
} satisfies Looks;
