import { isRunningInExpoGo } from 'expo';
import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** The toolkit's general client from the app store runs the screens, but has none of this app's own services. */
export const inGeneralClient: boolean = isRunningInExpoGo();

/** What somebody who helps has to know of this phone. An iPhone's name may be its owner's. */
export function thisPhone(): { type: string; model: string | null; system: string } {
  if (Platform.OS === 'ios') return { type: 'iPhone', model: null, system: 'iOS' };
  const model = Constants.deviceName;
  return {
    type: 'Android phone',
    model: typeof model === 'string' && model.length <= 100 ? model : null,
    system: 'Android',
  };
}
