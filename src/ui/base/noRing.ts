import { Platform, type TextStyle } from 'react-native';

/** For what shows in its own way that it has the focus: leaves out the browser's ring. */
export const noRing = (Platform.OS === 'web' ? { outlineStyle: 'none' } : {}) as TextStyle;
