import { View } from 'react-native';
import type { Looks } from '../look/Stage';
import {
  DriverAction,
  DriverDropdown,
  DriverEmpty,
  DriverPanel,
  DriverRow,
  DriverSegment,
} from './driverKit';

const press = () => undefined;
const periods = [
  { id: 'week', title: 'This week' },
  { id: 'month', title: 'Month', description: 'From the first to today' },
] as const;

export default {
  kit: (
    <View style={{ padding: 16, gap: 12 }}>
      <DriverPanel>
        <DriverRow icon="wallet" label="Earnings" detail="Before fees" value="R1 234,50" onPress={press} />
        <DriverRow label="Trips" value="12" />
      </DriverPanel>
      <DriverPanel blue>
        <DriverRow icon="car" label="Vehicle" onPress={press} />
      </DriverPanel>
      <DriverSegment options={periods} value="week" onChange={press} />
      <DriverDropdown label="Period" options={periods} value="month" onChange={press} />
      <DriverAction title="Go online" icon="car" onPress={press} />
      <DriverAction title="See payouts" icon="wallet" secondary onPress={press} />
      <DriverAction title="Not now" disabled onPress={press} />
    </View>
  ),
  empty: <DriverEmpty icon="bell" title="No messages" description="Messages from VURO appear here." />,
} satisfies Looks;
