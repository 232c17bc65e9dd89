import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, useWindowDimensions } from 'react-native';
import { GestureDetector, GestureHandlerRootView, usePanGesture } from 'react-native-gesture-handler';
import type { ApiClient } from '../../core/apiClient';
import { isOwnPhoto, isStoredPhoto } from '../../core/photoAddress';
import { type MeProfile, readMe } from '../../core/records/meProfile';
import { Press } from '../../ui/base/Press';
import { shared } from '../../ui/base/tokens';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { useNativeDriver, useStill } from '../../ui/motion';
import { type DriverMenuItem, DriverMenuView } from './DriverMenuView';
import {
  acceptanceFigure,
  type MenuPerformance,
  type MenuRating,
  menuPerformance,
  menuRating,
  ratingFigure,
  scoreFigure,
} from './driverMenuFigures';

type Props = {
  api: ApiClient;
  visible: boolean;
  profile: MeProfile | null;
  unread: number;
  onClose: () => void;
  onNavigate: (id: DriverMenuItem) => void;
  onLogOut?: () => void;
};

export function DriverHamburgerMenu({ visible, ...menu }: Props) {
  const { width } = useWindowDimensions();
  const [portalPhoto, setPortalPhoto] = useState<string | null>(null);
  if (!visible) return null;
  return (
    <Layer level="menu" kind="plain" label="Menu" onClose={menu.onClose}>
      <Drawer
        key={width}
        {...menu}
        width={Math.min(width * 0.88, 430)}
        portalPhoto={portalPhoto}
        onPortalPhoto={setPortalPhoto}
      />
    </Layer>
  );
}

type DrawerProps = Omit<Props, 'visible'> & {
  width: number;
  portalPhoto: string | null;
  onPortalPhoto: (address: string) => void;
};

/** One opening, from the moment it slides in. */
function Drawer({ api, profile, unread, width, portalPhoto, onPortalPhoto, ...on }: DrawerProps) {
  const { me, performance, rating, portalReads } = useMenuReads(api, onPortalPhoto);
  const { place, close } = useSlide(on.onClose);
  const swipe = usePanGesture({
    testID: 'driver-menu',
    // Clear of the list's own scrolling
    activeOffsetX: [-28, never],
    failOffsetY: [-20, 20],
    onDeactivate({ translationX, velocityX, canceled }) {
      if (!canceled && (translationX < -65 || velocityX < -800)) close();
    },
  });
  useBack(() => close());

  const photos = [profile, me].map((account) => {
    const { profile_photo_url: url, profile_photo_path: path } = account?.profile ?? {};
    return url || path;
  });
  return (
    <GestureHandlerRootView style={StyleSheet.absoluteFill}>
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: shared.scrim, opacity: place }]}>
        <Press
          testID="vuro-driver-menu-backdrop"
          label="Close menu"
          onPress={() => close()}
          style={styles.fill}
        />
      </Animated.View>
      <GestureDetector gesture={swipe}>
        <Animated.View
          testID="vuro-driver-hamburger-drawer"
          style={[
            styles.drawer,
            {
              width,
              transform: [
                { translateX: place.interpolate({ inputRange: [0, 1], outputRange: [-width, 0] }) },
              ],
            },
          ]}
        >
          <DriverMenuView
            name={nameOf(me ?? profile)}
            photo={portalPhoto ?? photos.find(isOwnPhoto) ?? null}
            photoTry={portalReads}
            figures={[
              scoreFigure(performance),
              ratingFigure(rating ?? null, rating === undefined),
              acceptanceFigure(performance),
            ]}
            unread={unread}
            onClose={() => close()}
            onItem={(id) => close(() => on.onNavigate(id))}
            onLogOut={() => close(on.onLogOut)}
          />
        </Animated.View>
      </GestureDetector>
    </GestureHandlerRootView>
  );
}

const never = 10_000;

/** What the menu asks for each time it opens. It shows as much as comes, and says nothing of the rest. */
function useMenuReads(api: ApiClient, onPortalPhoto: (address: string) => void) {
  const [me, setMe] = useState<MeProfile | null>(null);
  const [performance, setPerformance] = useState<MenuPerformance | null>(null);
  const [rating, setRating] = useState<MenuRating | null>();
  const [portalReads, setPortalReads] = useState(0);
  useEffect(() => {
    let open = true;
    const read = async <T,>(answer: Promise<T>, take: (value: NoInfer<T> | null) => void) => {
      const value = await answer.catch(() => null);
      if (open) take(value);
    };
    void read(readMe(api), setMe);
    void read(api.request('/v1/driver/portal/account'), (account) => {
      const photo = account?.profile_photo_url;
      if (typeof photo !== 'string' || !isStoredPhoto(photo)) return;
      onPortalPhoto(photo);
      setPortalReads((reads) => reads + 1);
    });
    void read(api.request('/v1/driver/menu-performance').then(menuPerformance), setPerformance);
    void read(api.request('/v1/driver/rating-details').then(menuRating), setRating);
    return () => {
      open = false;
    };
  }, [api, onPortalPhoto]);
  return { me, performance, rating, portalReads };
}

/** Slides the menu in, and out on `close`. The page that was pressed first opens once the menu is gone. */
function useSlide(onClosed: () => void) {
  const [place] = useState(() => new Animated.Value(0));
  const closing = useRef(false);
  const still = useStill();
  useEffect(() => {
    slide(place, 1, still ? 0 : 230).start();
    return () => place.stopAnimation();
  }, [place, still]);

  const close = (errand?: () => void) => {
    if (closing.current) return;
    closing.current = true;
    slide(place, 0, still ? 0 : 180).start(({ finished }) => {
      if (!finished) return;
      onClosed();
      errand?.();
    });
  };
  return { place, close };
}

const slide = (place: Animated.Value, toValue: number, duration: number) =>
  Animated.timing(place, {
    toValue,
    duration,
    easing: toValue ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic),
    useNativeDriver,
  });

function nameOf(account: MeProfile | null) {
  const { display_name, first_name, last_name } = account?.profile ?? {};
  return display_name?.trim() || [first_name, last_name].filter(Boolean).join(' ') || 'Driver';
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  drawer: { position: 'absolute', top: 0, bottom: 0, left: 0, backgroundColor: shared.white },
});
