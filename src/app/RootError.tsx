import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { ErrorNotice } from '../ui/kits/riderKit';

/** The root's error above a page that has no place for it. The page keeps what was typed as the error comes and goes. */
export function RootError({ message, children }: { message: string; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <>
      {message ? (
        <View style={{ padding: 16, paddingTop: insets.top + 16 }}>
          <ErrorNotice message={message} />
        </View>
      ) : null}
      <SafeAreaInsetsContext value={message ? { ...insets, top: 0 } : insets}>
        {children}
      </SafeAreaInsetsContext>
    </>
  );
}
