import { Platform, type ViewStyle } from 'react-native';

/** For the part that takes a drag: the browser then neither scrolls nor marks text. */
export const grab = (
  Platform.OS === 'web' ? { touchAction: 'none', userSelect: 'none', cursor: 'grab' } : {}
) as ViewStyle;
