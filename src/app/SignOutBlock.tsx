import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { type HostInstance, View } from 'react-native';
import type { Role } from '../core/buildConfig';
import { Button, Card, Copy, ErrorNotice } from '../ui/riderKit';
import { useReveal } from '../ui/Scroll';
import type { Root } from './useRoot';

const texts: Record<Role, string> = {
  rider: 'Signing out does not cancel a booked ride. It will reappear when you sign back in.',
  driver: 'You must finish an active ride before signing out. We will take an idle driver offline first.',
};

/** `error` is for pages that don't show the root's error close by. */
export function SignOutBlock({ root, error }: { root: Root; error?: string }) {
  const { role, state, change, busy, signOut } = root;
  const asking = state.signOutOpen;
  return (
    <>
      <Button
        title={asking ? 'Keep me signed in' : 'Sign out'}
        secondary
        disabled={busy}
        onPress={() => change({ signOutOpen: !asking })}
      />
      {asking ? (
        <InSight>
          <Card>
            <Copy>{texts[role]}</Copy>
            <ErrorNotice message={error} />
            <Button title="Confirm sign out" disabled={busy} onPress={signOut} />
          </Card>
        </InSight>
      ) : null}
    </>
  );
}

/** The menu's "Log out" leads here too, and the question stands at the foot of a long page. */
function InSight({ children }: { children: ReactNode }) {
  const box = useRef<HostInstance>(null);
  const reveal = useReveal();
  const forget = useEffectEvent(() => reveal(null));
  useEffect(() => () => forget(), []);
  return (
    <View ref={box} onLayout={() => reveal(box.current)}>
      {children}
    </View>
  );
}
