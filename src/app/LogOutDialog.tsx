import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { Button, ErrorNotice } from '../ui/kits/riderKit';
import { Layer } from '../ui/layers/Layer';
import { Scroll } from '../ui/page/Scroll';
import type { Root } from './useRoot';

/** Whether a driver's sign-out is under way. */
export const isLeaving = ({ busy, state }: Root) => busy && state.checked;

export function LogOutDialog({ root }: { root: Root }) {
  const { state, change, busy, error, clearError, signOut } = root;
  // The root is also busy while it checks the account behind the home. That keeps nobody from closing this question.
  const leaving = isLeaving(root);
  const close = () => {
    if (leaving) return;
    clearError();
    change({ logoutDialogOpen: false });
  };
  return (
    <Layer
      level="logOut"
      kind="dialog"
      open={state.logoutDialogOpen && !state.driverOffline}
      label="Log Out?"
      onClose={close}
    >
      <Scroll style={{ flexGrow: 0 }} contentContainerStyle={{ padding: space.xl, gap: space.m }}>
        <Txt as="title" header>
          Log Out?
        </Txt>
        <Txt>
          You must finish an active ride before signing out. If you are online without an active ride, VURO
          will take you offline first.
        </Txt>
        <ErrorNotice message={error} />
        <Button title="Cancel" label="Cancel logout" secondary disabled={leaving} onPress={close} />
        <Button
          title={leaving ? 'Signing out…' : 'Log Out'}
          label="Confirm Log Out"
          danger
          disabled={busy}
          final
          onPress={signOut}
        />
      </Scroll>
    </Layer>
  );
}
