import { Animated, type ViewProps } from 'react-native';

export type SlideProps = ViewProps & { by: Animated.Value; along?: 'x' | 'y' };

/** A view that an animated value moves, without drawing any component anew. */
export const Slide = ({ by, along = 'y', style, ...view }: SlideProps) => (
  <Animated.View
    {...view}
    style={[style, { transform: [along === 'y' ? { translateY: by } : { translateX: by }] }]}
  />
);
