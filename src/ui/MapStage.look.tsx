import { View } from 'react-native';
import { Txt } from './base/Txt';
import { Button, Heading } from './kits/riderKit';
import type { Looks } from './look/Stage';
import { MapStage, type MapStageProps } from './MapStage';
import { Group, ListRow, RoundButton } from './page/layout';

const press = () => undefined;
const stage = (initialPosition: MapStageProps['initialPosition']) => (
  <MapStage
    initialPosition={initialPosition}
    map={(height, sheet) => (
      <View style={{ flex: 1, backgroundColor: '#DCE9DC', paddingTop: 90, paddingLeft: 16 }}>
        <Txt>{`A map ${height} high, ${sheet} of it covered`}</Txt>
      </View>
    )}
    header={<RoundButton label="Back" icon="back" onPress={press} />}
    collapsedContent={<Txt style={{ paddingHorizontal: 18 }}>Thabo arrives in 4 minutes</Txt>}
    sheetToolbar={<Txt style={{ padding: 18 }}>Trip details · Preferences</Txt>}
    sheetFooter={
      <View style={{ padding: 12 }}>
        <Button title="Share trip" onPress={press} />
      </View>
    }
  >
    <Heading>Thabo arrives in 4 minutes</Heading>
    <Group>
      <ListRow icon="car" title="White Toyota Corolla" value="CA 123-456" />
      <ListRow icon="phone" title="Call Thabo" onPress={press} />
    </Group>
  </MapStage>
);
export default { map: stage('map'), half: stage('half'), full: stage('full') } satisfies Looks;
