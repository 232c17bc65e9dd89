import { View } from 'react-native';
import type { Looks } from '../ui/look/Stage';
import { SlideComplete } from './SlideComplete';

const nothing = () => undefined;
export default {
  states: (
    <View style={{ padding: 16, gap: 16 }}>
      <SlideComplete disabled={false} onComplete={nothing} />
      <SlideComplete
        disabled={false}
        onComplete={nothing}
        label="Slide to Complete Trip"
        accentColor="#056BF6"
      />
      <SlideComplete disabled onComplete={nothing} label="Slide to Complete Trip" accentColor="#056BF6" />
    </View>
  ),
} satisfies Looks;
