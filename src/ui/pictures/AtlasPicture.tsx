import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';

/** A picture that holds several, each in its box. */
export type Atlas = { picture: ImageSourcePropType; width: number; height: number };
export type AtlasBox = readonly [left: number, top: number, width: number, height: number];

type Props = { atlas: Atlas; box: AtlasBox; width: number; height: number };

/** One picture of an atlas, as large as fits. It says nothing that the words beside it don't. */
export function AtlasPicture({ atlas, box: [left, top, wide, high], width, height }: Props) {
  const scale = Math.min(width / wide, height / high);
  return (
    <View aria-hidden style={[styles.frame, { width, height }]}>
      <View style={[styles.window, { width: wide * scale, height: high * scale }]}>
        <Image
          source={atlas.picture}
          alt=""
          resizeMode="stretch"
          style={[
            styles.whole,
            {
              left: -left * scale,
              top: -top * scale,
              width: atlas.width * scale,
              height: atlas.height * scale,
            },
          ]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  window: { overflow: 'hidden' },
  whole: { position: 'absolute' },
});
