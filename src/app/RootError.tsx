import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { ErrorNotice } from '../ui/kits/riderKit';

type Props = { message: string; news?: ReactNode; children: ReactNode };

/** The root's error above a page that has no place for it. The page keeps what was typed as the error comes and goes. */
export function RootError({ message, news = null, children }: Props) {
  const insets = useSafeAreaInsets();
  const above = message !== '' || news !== null;
  return (
    <>
      {above ? (
        <View style={{ padding: 16, paddingTop: insets.top + 16, gap: 12 }}>
          {news}
          <ErrorNotice message={message} />
        </View>
      ) : null}
      <SafeAreaInsetsContext value={above ? { ...insets, top: 0 } : insets}>{children}</SafeAreaInsetsContext>
    </>
  );
}
