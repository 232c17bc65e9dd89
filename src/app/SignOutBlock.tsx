import type { Role } from '../core/buildConfig';
import { Button, Card, Copy } from '../ui/riderKit';
import type { Root } from './useRoot';

const texts: Record<Role, string> = {
  rider: 'Signing out does not cancel a booked ride. It will reappear when you sign back in.',
  driver: 'You must finish an active ride before signing out. We will take an idle driver offline first.',
};

export function SignOutBlock({ root: { role, state, change, busy, signOut } }: { root: Root }) {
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
        <Card>
          <Copy>{texts[role]}</Copy>
          <Button title="Confirm sign out" disabled={busy} onPress={signOut} />
        </Card>
      ) : null}
    </>
  );
}
