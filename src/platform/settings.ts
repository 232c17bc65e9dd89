import { Linking } from 'react-native';

/** The app's own page in the phone's settings. */
export const openAppSettings = (): Promise<void> => Linking.openSettings();

/** Where the phone's screen lock is set; only Android leads there. */
export const openSecuritySettings = (): Promise<void> =>
  Linking.sendIntent('android.settings.SECURITY_SETTINGS');
