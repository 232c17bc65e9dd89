import { View } from 'react-native';
import { Txt } from '../base/Txt';
import type { Looks } from '../look/Stage';
import { RiderVehiclePicture } from './RiderVehiclePicture';

const codes = ['ECONOMY', 'COMFORT', 'PREMIUM', 'XL', 'XXL', 'BAKKIE', 'XL_LUXURY', 'XXL_LUXURY', 'LITE'];
export default {
  all: (
    <View style={{ padding: 16, gap: 8, backgroundColor: '#fff' }}>
      {codes.map((code) => (
        <View key={code} style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <RiderVehiclePicture code={code} />
          <Txt style={{ flex: 1 }}>{code}</Txt>
        </View>
      ))}
    </View>
  ),
} satisfies Looks;
