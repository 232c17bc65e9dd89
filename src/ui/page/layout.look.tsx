import { View } from 'react-native';
import { Copy } from '../kits/riderKit';
import type { Looks } from '../look/Stage';
import { Avatar, Group, ListRow, Page, RoundButton, SectionLabel } from './layout';

const press = () => undefined;
export default {
  page: (
    <Page header={<Copy>The page’s header</Copy>}>
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <RoundButton label="Back" icon="back" onPress={press} />
        <RoundButton label="Safety" icon="shield" onPress={press} disabled />
        <Avatar name="Nomvula van der Merwe" />
        <Avatar name="Sipho" size={64} />
        <Avatar />
      </View>
      <SectionLabel>Account</SectionLabel>
      <Group>
        <ListRow icon="user" title="Personal details" subtitle="Nomvula van der Merwe" onPress={press} />
        <ListRow
          icon="wallet"
          title="Wallet"
          subtitle="Your balance pays for a ride before your card does, and refunds come back here first."
          value="R1 250.00"
          onPress={press}
        />
        <ListRow title="Member since" value="March 2024" />
        <ListRow icon="logout" title="Delete account" danger onPress={press} />
      </Group>
    </Page>
  ),
} satisfies Looks;
