import { View } from 'react-native';
import { Txt } from './base/Txt';
import { Icon, type IconName } from './Icon';
import { paths } from './icons/paths';
import type { Looks } from './look/Stage';

const names = Object.keys(paths) as IconName[];
const all = (size: number, named: boolean) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 14, padding: 16 }}>
    {names.map((name) => (
      <View key={name} style={{ alignItems: 'center', width: named ? 78 : size }}>
        <Icon name={name} size={size} />
        {named ? (
          <Txt as="caption" muted grow={1}>
            {name}
          </Txt>
        ) : null}
      </View>
    ))}
  </View>
);
export default { 'as used': all(22, false), large: all(44, true) } satisfies Looks;
