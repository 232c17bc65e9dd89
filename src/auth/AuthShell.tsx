import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import { useKeyboardUp } from '../ui/keyboard';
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
  const keyboardUp = useKeyboardUp();
  const hero = screen !== 'registration' && screen !== 'opening';
  return (
    <AuthPage
      name={`auth-${screen}`}
      hero={hero ? { picture: <SignInMap />, height: heroHeight(height, keyboardUp) } : undefined}
      back={hero && back ? <BackButton onPress={back} /> : undefined}
      centred={screen === 'opening'}
    >
      {children}
    </AuthPage>
  );
}

/** About a third of the window, and little beside a keyboard. */
export const heroHeight = (windowHeight: number, keyboardUp: boolean) =>
  keyboardUp ? 92 : Math.min(280, Math.max(180, Math.round(windowHeight * 0.34)));
