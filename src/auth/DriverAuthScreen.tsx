import type { ComponentProps } from 'react';
import { RiderAuthScreen } from './RiderAuthScreen';

type Props = ComponentProps<typeof RiderAuthScreen> & {
  onBack: () => void;
  onGetStarted: () => void;
  onEmailVerificationRequired: (email: string) => void;
};

export const DriverAuthScreen = ({ api, onAuthenticated }: Props) => (
  <RiderAuthScreen api={api} onAuthenticated={onAuthenticated} />
);
