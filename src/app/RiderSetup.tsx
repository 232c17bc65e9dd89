import { View } from 'react-native';
import { Button } from '../ui/kits/riderKit';
import { SafeArea } from '../ui/page/SafeArea';
import { changeTab } from './navigation';
import { SignOutBlock } from './SignOutBlock';
import { screens } from './screens';
import type { Root } from './useRoot';

/** A rider whose profile is not set up yet; earlier trips stay in reach. */
export function RiderSetup({ root }: { root: Root }) {
  const { api, state, change, verifyRole } = root;
  const onSignOut = () => change({ signOutOpen: true });
  return (
    <SafeArea>
      {state.showingExistingTrips ? (
        <View role="main" style={{ flex: 1 }}>
          <View style={{ padding: 16 }}>
            <Button
              title="Back to profile setup"
              secondary
              onPress={() => change({ showingExistingTrips: false })}
            />
          </View>
          <screens.RiderScreen
            api={api}
            setupRestricted
            tab={state.tab}
            onTab={(tab) => change(changeTab(tab))}
            onAccount={() => change({ showingExistingTrips: false })}
            onSignOut={onSignOut}
          />
        </View>
      ) : (
        state.profileSetup && (
          <screens.SecureProfileScreen
            api={api}
            initial={state.profileSetup}
            onComplete={verifyRole}
            onSaved={(profileSetup) => change({ profileSetup })}
            onSignOut={onSignOut}
            onExistingTrips={
              state.hasExistingTrips
                ? () => change({ ...changeTab('history'), showingExistingTrips: true })
                : undefined
            }
          />
        )
      )}
      {state.signOutOpen ? (
        <View role="region" aria-label="Sign out" style={{ padding: 16, gap: 12 }}>
          <SignOutBlock root={root} />
        </View>
      ) : null}
    </SafeArea>
  );
}
