import { Platform, type ViewProps } from 'react-native';

/** Keeps everything in a view from screen readers, and in the browser from the keyboard too. */
export const shut = (on: boolean) =>
  ({ 'aria-hidden': on, ...(Platform.OS === 'web' && { inert: on }) }) as ViewProps;
