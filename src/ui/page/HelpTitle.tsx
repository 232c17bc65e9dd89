import { use } from 'react';
import { View } from 'react-native';
import { Txt } from '../base/Txt';
import { space } from '../base/tokens';
import { HelpContext } from './PageBoundary';

/** The heading of a page without a top bar, which may lie over a ride: help stands beside it. */
export const HelpTitle = ({ text }: { text: string }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.m }}>
    <Txt as="title" header style={{ flex: 1 }}>
      {text}
    </Txt>
    {use(HelpContext)}
  </View>
);
