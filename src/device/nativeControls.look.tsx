import { ScrollView } from 'react-native';
import type { Looks } from '../ui/look/Stage';
import { NativeControlsView } from './NativeControlsView';

const press = () => undefined;
const actions = { busy: false, onLocation: press, onNotifications: press, onTest: press };
const off = { enabled: false, registered: false, permission: false };
const on = { enabled: true, registered: true, permission: true };
const pad = { padding: 16 };

export default {
  driver: (
    <ScrollView contentContainerStyle={pad}>
      <NativeControlsView
        {...actions}
        location={{ enabled: false, running: false }}
        notifications={off}
        notice={{ mood: 'bad', text: 'Allow precise location for VURO Driver.' }}
      />
    </ScrollView>
  ),
  rider: (
    <ScrollView contentContainerStyle={pad}>
      <NativeControlsView
        {...actions}
        notifications={on}
        notice={{
          mood: 'info',
          text: 'Test alert queued for 30 seconds from now. Lock the screen and check this phone.',
        }}
      />
    </ScrollView>
  ),
} satisfies Looks;
