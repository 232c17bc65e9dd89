import React, { lazy, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNewest } from '../core/useNewest';
import { within } from '../core/within';
import type { FrontCameraHandle } from '../platform/camera';
import type { Picture } from '../platform/picture';
import { BackArrow } from './BackArrow';
import { Press } from './base/Press';
import { Txt, useTone } from './base/Txt';
import { radius, shared, space } from './base/tokens';
import { Layer } from './layers/Layer';
import { Scroll } from './Scroll';

// The camera is heavy, and most people never open it again.
const FrontCamera = lazy(async () => ({ default: (await import('../platform/camera')).FrontCamera }));

type Props = {
  /** From 0 to 1. */
  quality: number;
  onTaken: (picture: Picture) => void;
  onClose: () => void;
  /** Why there is no picture. */
  onFail: (reason: string) => void;
};

/** Some phones never say that the camera is held by another app, or that a photo was lost. */
const longestWait = 20_000;
const unavailable = 'The front camera is unavailable. Close other camera apps and try again.';

/** The page on which people take a photo of themselves, here and now. The camera must be allowed already. */
export function LiveSelfie({ quality, onTaken, onClose, onFail }: Props) {
  const camera = useRef<FrontCameraHandle>(null);
  const taking = useRef(false);
  const [ready, setReady] = useState(false);
  const [busy, setBusy] = useState(false);
  const newest = useNewest();

  const giveUp = useEffectEvent(() => onFail(unavailable));
  useEffect(() => {
    if (ready) return;
    const timer = setTimeout(giveUp, longestWait);
    return () => clearTimeout(timer);
  }, [ready]);

  async function take() {
    if (taking.current || !camera.current) return;
    taking.current = true;
    setBusy(true);
    // A page that was closed meanwhile has nothing to say any more.
    const still = newest.begin();
    const picture = await within(longestWait, camera.current.take(quality), () => null).catch(() => null);
    taking.current = false;
    if (!still()) return;
    setBusy(false);
    if (picture) onTaken(picture);
    else onFail('The photo could not be captured. Please try again.');
  }

  return (
    <Layer label="Take a live selfie" onClose={onClose}>
      <LiveSelfieView ready={ready} busy={busy} onTake={() => void take()} onClose={onClose}>
        <React.Suspense fallback={null}>
          <FrontCamera ref={camera} onReady={() => setReady(true)} onFail={() => onFail(unavailable)} />
        </React.Suspense>
      </LiveSelfieView>
    </Layer>
  );
}

type ViewProps = {
  ready: boolean;
  busy: boolean;
  onTake: () => void;
  onClose: () => void;
  /** The live picture, which fills its frame. */
  children?: ReactNode;
};

export function LiveSelfieView({ ready, busy, onTake, onClose, children }: ViewProps) {
  const { accent } = useTone();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom + space.xl }]}>
      <Scroll contentContainerStyle={styles.content}>
        <View style={styles.back}>
          <BackArrow onPress={onClose} />
        </View>
        <Txt as="title" header center>
          Take a live selfie
        </Txt>
        <Txt muted center>
          Keep your face clearly visible in good light.
        </Txt>
        <View style={styles.finder}>
          {children}
          {ready ? null : (
            <ActivityIndicator size="large" color={shared.white} aria-label="Opening the camera" />
          )}
        </View>
      </Scroll>
      <Press
        label="Take profile photo"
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
    aspectRatio: 1,
    marginVertical: 'auto',
    justifyContent: 'center',
    borderRadius: radius.sheet,
    overflow: 'hidden',
    backgroundColor: '#10182A',
  },
  shutter: { width: 76, height: 76, padding: 5, alignSelf: 'center', borderRadius: 38, borderWidth: 3 },
  shutterKey: { flex: 1, borderRadius: 38, justifyContent: 'center' },
});
