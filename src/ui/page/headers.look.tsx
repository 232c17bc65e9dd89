import { View } from 'react-native';
import { meProfile } from '../../core/records/meProfile';
import type { Looks } from '../look/Stage';
import { HomeHeader, PageHeader } from './headers';

const press = () => undefined;
const actions = { onProfile: press, onMenu: press, onSafety: press };
const named = (name: string) => meProfile({ roles: [], profile: { display_name: name } });
const thandi = named('Thandi Mokoena');
const long = named('Nkosinathi-Johannes van der Westhuizen');

export default {
  headers: (
    <View style={{ gap: 16 }}>
      <HomeHeader role="rider" profile={thandi} completedRides={0} {...actions} />
      <HomeHeader role="rider" profile={long} completedRides={4} {...actions} />
      <HomeHeader role="rider" {...actions} />
      <HomeHeader role="driver" profile={thandi} {...actions} />
      <HomeHeader role="driver" profile={long} {...actions} />
      <PageHeader title="Account" onNotifications={press} onSafety={press} />
    </View>
  ),
} satisfies Looks;
