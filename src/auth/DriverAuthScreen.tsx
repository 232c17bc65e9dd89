import { type AuthScreenProps, RiderAuthScreen } from './RiderAuthScreen';

type Props = AuthScreenProps & {
  onBack: () => void;
  onGetStarted: () => void;
  onEmailVerificationRequired: (email: string) => void;
};

export const DriverAuthScreen = ({ api, onAuthenticated }: Props) => (
  <RiderAuthScreen api={api} onAuthenticated={onAuthenticated} />
);
