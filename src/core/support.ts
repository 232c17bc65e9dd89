import Constants from 'expo-constants';

/** Where people write when the app can't help them. */
export const supportEmail: string = Constants.expoConfig?.extra?.supportEmail;
