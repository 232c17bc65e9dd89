import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ErrorNotice } from '../ui/riderKit';

export function RootError({ message }: { message: string }) {
  const { top } = useSafeAreaInsets();
  return message ? (
    <View style={{ padding: 16, paddingTop: top + 16 }}>
      <ErrorNotice message={message} />
    </View>
  ) : null;
}
