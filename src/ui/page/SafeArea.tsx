import { createContext, type ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';

const none = { top: 0, right: 0, bottom: 0, left: 0 };

/** How far below the top of the screen the pages of the shell begin. */
export const PageTopContext = createContext(0);

/** Keeps its content clear of the phone's own bars, and tells it that nothing is left to keep clear of. */
export function SafeArea({ role, children }: { role?: Role; children: ReactNode }) {
  const { top, bottom, left, right } = useSafeAreaInsets();
  return (
    <View
      role={role}
      style={{ flex: 1, paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right }}
    >
      <PageTopContext value={top}>
        <SafeAreaInsetsContext value={none}>{children}</SafeAreaInsetsContext>
      </PageTopContext>
    </View>
  );
}
