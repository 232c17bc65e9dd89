import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import { AuthPage, BackButton, SignInMap } from './AuthPage';

/** The page of the rider's sign-in steps. Its name decides whether the map picture stands at the top. */
export function AuthShell({
  screen,
  back,
  children,
}: {
  screen: string;
  back?: () => void;
  children: ReactNode;
}) {
  const { height } = useWindowDimensions();
  const aThird = Math.min(280, Math.max(180, Math.round(height * 0.34)));
  const hero = screen !== 'registration' && screen !== 'opening';
  return (
    <AuthPage
      name={`auth-${screen}`}
      hero={hero ? { picture: <SignInMap />, height: aThird } : undefined}
      back={hero && back ? <BackButton onPress={back} /> : undefined}
      centred={screen === 'opening'}
    >
      {children}
    </AuthPage>
  );
}
