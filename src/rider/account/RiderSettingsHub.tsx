import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { MenuGroup, MenuRow } from '../../ui/kits/riderMenuKit';
import { RiderSettingsFrame } from './settingsKit';
import { type SettingsPlace, settingsGroups } from './settingsPages';

type Props = { onOpen: (page: SettingsPlace) => void; onBack: () => void };

export const RiderSettingsHub = ({ onOpen, onBack }: Props) => (
  <RiderSettingsFrame page="hub" onBack={onBack}>
    {settingsGroups.map(({ title, rows }) => (
      <View key={title} style={{ gap: space.s }}>
        <Txt as="heading" header>
          {title}
        </Txt>
        <MenuGroup>
          {rows.map(({ page, ...row }) => (
            <MenuRow key={page} {...row} last={page === rows.at(-1)?.page} onPress={() => onOpen(page)} />
          ))}
        </MenuGroup>
      </View>
    ))}
  </RiderSettingsFrame>
);
