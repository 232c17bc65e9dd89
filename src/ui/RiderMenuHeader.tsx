import { View } from 'react-native';
import { Txt } from './base/Txt';
import { RoundButton } from './layoutKit';

type Props = { title: string; onBack: () => void; backLabel?: string };
export const RiderMenuHeader = ({ title, onBack, backLabel = 'Back to menu' }: Props) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', minHeight: 60 }}>
    <RoundButton label={backLabel} icon="back" onPress={onBack} />
    <Txt as="title" header>
      {title}
    </Txt>
  </View>
);
