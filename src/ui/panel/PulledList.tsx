import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { Scroll } from '../page/Scroll';
import { Grip, onContent, pullable } from './Grip';

type Props = Omit<ComponentProps<typeof Scroll>, 'onScroll'> &
  Pick<ComponentProps<typeof Grip>, 'panel'> & { pulls: boolean };

/** What scrolls in a panel. While `pulls`, it takes the panel along when it is pulled down beyond its own top. */
export function PulledList({ panel, pulls, ...list }: Props) {
  const [atTop, setAtTop] = useState(true);
  const ready = pulls && atTop;
  return (
    <Grip panel={panel} when={{ ...onContent, enabled: ready }}>
      <View style={{ flex: 1 }}>
        <Scroll
          bounces={false}
          style={ready && pullable}
          {...list}
          onScroll={({ nativeEvent }) => setAtTop(nativeEvent.contentOffset.y <= 0)}
        />
      </View>
    </Grip>
  );
}
