import type { ComponentProps } from 'react';
import { Empty } from '../ui/Empty';
import { Button } from '../ui/riderKit';
import type { RiderAuthScreen } from './RiderAuthScreen';

type Props = ComponentProps<typeof RiderAuthScreen> & {
  initialVerificationEmail: string | null;
  onBackToLogin: () => void;
};

export const DriverRegistrationScreen = ({ onBackToLogin }: Props) => (
  <Empty icon="user" title="Register as a driver" text="Registration isn’t open here yet.">
    <Button title="Back to log in" onPress={onBackToLogin} />
  </Empty>
);
