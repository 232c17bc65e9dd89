import { useWindowDimensions } from 'react-native';

/** Large text on a small phone leaves room for what matters most only: maps and explanations give way. */
export function useShort(least = 500) {
  const { height, fontScale } = useWindowDimensions();
  return height / fontScale < least;
}
