import type { Role } from '../core/buildConfig';
import { Button, Card, Copy, ErrorNotice } from '../ui/kits/riderKit';
import { InSight } from '../ui/page/InSight';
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
        // The menu's "Log out" leads here too, and this stands at the foot of a long page.
        <InSight>
          <Card>
            <Copy>{texts[role]}</Copy>
            <ErrorNotice message={error} />
            <Button title="Confirm sign out" secondary disabled={busy} final onPress={signOut} />
          </Card>
        </InSight>
      ) : null}
    </>
  );
}
