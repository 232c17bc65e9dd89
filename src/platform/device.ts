import { isRunningInExpoGo } from 'expo';
import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** The toolkit's general client from the app store runs the screens, but has none of this app's own services. */
export const inGeneralClient: boolean = isRunningInExpoGo();

/** This phone as its owner would name it to somebody who helps. */
export const thisPhone = (): { type: string; model: string | null; system: string } => {
  const model = Constants.deviceName;
  return {
    type: Platform.OS === 'ios' ? 'iPhone' : 'Android phone',
    model: typeof model === 'string' && model.length <= 100 ? model : null,
    system: Platform.OS === 'ios' ? 'iOS' : 'Android',
  };
};
