import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '../base/Press';
import { Txt, useTone } from '../base/Txt';
import { radius, shared, space } from '../base/tokens';
import { Layer } from '../layers/Layer';
import { Awaited } from '../onDemand';
import { BackArrow } from '../page/BackArrow';
import { Scroll } from '../page/Scroll';
import { useShutter } from './useShutter';

type Words = { title: string; hint: string; shutter: string; unavailable: string; failed: string };
type Props<Photo> = {
  words: Words;
  /** Width by height of the finder. */
  shape?: number;
  take: () => Promise<Photo | undefined>;
  onTaken: (photo: Photo) => void;
  onClose: () => void;
  /** Why there is no picture. */
  onFail: (reason: string) => void;
  /** The camera, which fills the finder. */
  children: (events: { onReady: () => void; onFail: () => void }) => ReactNode;
};

/** The page on which people take a photo, here and now. The camera must be allowed already. */
export function LivePhoto<Photo>({
  words,
  shape,
  children,
  onTaken,
  onClose,
  onFail,
  ...camera
}: Props<Photo>) {
  const { live, ready, busy, press, onReady } = useShutter({
    take: camera.take,
    onTaken,
    onFail: (what) => onFail(what === 'camera' ? words.unavailable : words.failed),
  });

  return (
    <Layer label={words.title} onClose={onClose}>
      <LivePhotoView
        words={words}
        shape={shape}
        ready={ready}
        busy={busy}
        onTake={() => void press()}
        onClose={onClose}
      >
        <Awaited>{live ? children({ onReady, onFail: () => onFail(words.unavailable) }) : null}</Awaited>
      </LivePhotoView>
    </Layer>
  );
}

type ViewProps = {
  words: Pick<Words, 'title' | 'hint' | 'shutter'>;
  shape?: number;
  ready: boolean;
  busy: boolean;
  onTake: () => void;
  onClose: () => void;
  /** The live picture, which fills its frame. */
  children?: ReactNode;
};

export function LivePhotoView({ words, shape = 1, ready, busy, onTake, onClose, children }: ViewProps) {
  const { accent } = useTone();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom + space.xl }]}>
      <Scroll contentContainerStyle={styles.content}>
        <View style={styles.back}>
          <BackArrow onPress={onClose} />
        </View>
        <Txt as="title" header center>
          {words.title}
        </Txt>
        <Txt muted center>
          {words.hint}
        </Txt>
        <View style={[styles.finder, { aspectRatio: shape }]}>
          {children}
          {ready ? null : (
            <ActivityIndicator size="large" color={shared.white} aria-label="Opening the camera" />
          )}
        </View>
      </Scroll>
      <Press
        label={words.shutter}
        onPress={onTake}
        disabled={!ready || busy}
        busy={busy}
        style={[styles.shutter, { borderColor: accent }]}
      >
        <View style={[styles.shutterKey, { backgroundColor: accent }]}>
          {busy ? <ActivityIndicator color={shared.white} aria-hidden /> : null}
        </View>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white, gap: space.l },
  content: { flexGrow: 1, alignItems: 'center', padding: space.l, paddingTop: space.s, gap: space.s },
  back: { alignSelf: 'stretch', flexDirection: 'row' },
  finder: {
    width: '100%',
    maxWidth: 420,
    marginVertical: 'auto',
    justifyContent: 'center',
    borderRadius: radius.sheet,
    overflow: 'hidden',
    backgroundColor: '#10182A',
  },
  shutter: { width: 76, height: 76, padding: 5, alignSelf: 'center', borderRadius: 38, borderWidth: 3 },
  shutterKey: { flex: 1, borderRadius: 38, justifyContent: 'center' },
});
