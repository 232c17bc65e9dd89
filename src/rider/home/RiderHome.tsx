import {
  cloneElement,
  isValidElement,
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Job, Point } from '../../core/records/trip';
import type { SavedPlace } from '../../maps/placesStore';
import type { RideTier } from '../../trip/rideCatalogue';
import type { SchedulePolicy } from '../../trip/schedule';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Button } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { HomeHeader, type HomeHeaderProps } from '../../ui/page/headers';
import { Scroll } from '../../ui/page/Scroll';
import { usePanel } from '../../ui/panel/usePanel';
import type { RiderSecurity } from '../security/riderEligibility';
import { HomeServices } from './HomeServices';
import { HomeShortcuts } from './HomeShortcuts';
import { homeSecurityNotice } from './homeSecurityNotice';
import { type ServiceCard, type ServiceId, serviceAvailable } from './homeServices';
import { type HomePosition, homeStops, snapHome } from './homeSheet';
import { RiderHomeView } from './RiderHomeView';
import { SecurityReminder } from './SecurityReminder';
import { WhereTo } from './WhereTo';

export type RiderHomeProps = {
  /** The rider's id */
  owner: string;
  /** The home is what the rider sees and uses now. */
  active: boolean;
  /** Leaves only the map, under an open menu. */
  chromeHidden?: boolean;
  /** A `HomeHeader` is told the completed rides. */
  header?: ReactNode;
  /** Draws the map for the height of the home, of which the sheet covers the second height. */
  map: (height: number, bottomInset: number) => ReactNode;
  locating: boolean;
  /** When the planned ride is to come, if not now */
  pickupTime: string;
  places: readonly SavedPlace[];
  recent: readonly Job[];
  recentLoading: boolean;
  recentError: string;
  tiers: readonly RideTier[];
  schedule: SchedulePolicy | null | undefined;
  courierTest: boolean;
  loadingServices: boolean;
  security: RiderSecurity | null | undefined;
  securityError: string;
  dataError: string;
  notice?: ReactNode;
  approvalBanner?: ReactNode;
  /** Cards of the parcels that the rider has on their way. */
  parcels?: readonly ReactElement[];
  disabled: boolean;
  initialPosition?: HomePosition;
  onDestination: () => void;
  onLater: () => void;
  onService: (id: ServiceId) => void;
  onPlace: (point: Point) => void;
  onAddPlace: (kind: 'home' | 'work') => void;
  onRecent: (job: Job) => void;
  onLocate: () => void;
  onPickup: () => void;
  onRefresh: () => void;
  onSecurity: () => void;
  /** The map has the screen to itself. */
  onImmersiveChange: (immersive: boolean) => void;
};

/** Who put the account's reminder away since the app started. */
const dismissed = new Set<string>();

/** Everything that a ride can begin with, on the map of where the rider is. */
export function RiderHome(props: RiderHomeProps) {
  const { owner, active, approvalBanner, disabled, onDestination, onLater } = props;
  const window = useWindowDimensions();
  const [width, setWidth] = useState(Math.min(640, window.width));
  // Unknown until the home is seen: a map that begins out of sight never ends loading.
  const [height, setHeight] = useState<number>();
  const [headerHeight, setHeaderHeight] = useState(64);
  const [notice, setNotice] = useState(0);
  const [quiet, setQuiet] = useState(dismissed.has(owner));
  const [held, setHeld] = useState<ServiceCard | null>(null);
  if (held && !active) setHeld(null);

  const reminder = quiet ? null : homeSecurityNotice(props.security, props.securityError);
  // The account is checked while the rider already reaches for the sheet: it rises for the reminder only while they look
  // elsewhere, and for a check that ends without one not at all.
  const lasts = reminder !== null && Boolean(props.security || props.securityError);
  const [reminded, setReminded] = useState(lasts);
  if (reminded !== lasts && (!active || quiet)) setReminded(lasts);
  const { parcels = [] } = props;
  const cards = Number(Boolean(approvalBanner)) + Number(reminded) + parcels.length;
  const stops = homeStops(height ?? 650, headerHeight + 16, window.fontScale, {
    cards,
    notice: notice && notice + space.m,
  });
  const { position, panel } = usePanel<HomePosition>(props.initialPosition ?? 'home', {
    stops,
    rest: (visible, velocity) => snapHome(visible, velocity, stops),
    spring: { tension: 105, friction: 21 },
  });

  useBack(() => {
    if (!active) return false;
    if (position !== 'explore') return false;
    panel.settle('home');
  });

  const tell = useEffectEvent(props.onImmersiveChange);
  const immersive = active && position === 'map';
  useEffect(() => tell(immersive), [immersive]);
  useEffect(() => () => tell(false), []);

  const whereTo = <WhereTo {...{ disabled, onDestination, onLater }} pickupTime={props.pickupTime} />;
  const completedRides = props.security?.completed_rides;
  return (
    <>
      <RiderHomeView
        position={position}
        stops={stops}
        panel={panel}
        onPosition={panel.settle}
        onSize={({ nativeEvent: { layout } }) => {
          // While another tab shows, the home has no size.
          if (layout.width > 0) setWidth(layout.width);
          if (layout.height > 0) setHeight(layout.height);
        }}
        onHeaderSize={({ nativeEvent: { layout } }) => layout.height > 0 && setHeaderHeight(layout.height)}
        chromeHidden={props.chromeHidden ?? false}
        map={height ? props.map(height, stops[position]) : null}
        header={
          isValidElement<HomeHeaderProps>(props.header) && props.header.type === HomeHeader
            ? cloneElement(props.header, { completedRides })
            : props.header
        }
        bar={
          <>
            {whereTo}
            {approvalBanner}
          </>
        }
        locating={props.locating}
        disabled={disabled}
        onLocate={props.onLocate}
      >
        <View
          onLayout={({ nativeEvent: { layout } }) => layout.width > 0 && setNotice(layout.height)}
          // Without anything to say it leaves no gap either.
          style={[styles.notice, notice === 0 && styles.quiet]}
        >
          {props.notice}
        </View>
        {whereTo}
        {approvalBanner}
        {position === 'explore' ? (
          <HomeServices
            width={width}
            disabled={disabled}
            loadingServices={props.loadingServices}
            recent={props.recent}
            recentLoading={props.recentLoading}
            recentError={props.recentError}
            error={props.dataError || props.securityError}
            onService={(card) =>
              serviceAvailable(card.id, props.tiers, props.schedule, props.courierTest)
                ? props.onService(card.id)
                : props.loadingServices || setHeld(card)
            }
            onRecent={props.onRecent}
            onRefresh={props.onRefresh}
          />
        ) : (
          <>
            <HomeShortcuts
              places={props.places}
              disabled={disabled}
              onPlace={props.onPlace}
              onAddPlace={props.onAddPlace}
              onPickup={props.onPickup}
            />
            {parcels}
            {reminder ? (
              <SecurityReminder
                notice={reminder}
                onOpen={props.onSecurity}
                onDismiss={() => {
                  dismissed.add(owner);
                  setQuiet(true);
                }}
              />
            ) : null}
          </>
        )}
      </RiderHomeView>
      <Layer kind="sheet" open={held !== null} label={held?.label ?? ''} onClose={() => setHeld(null)}>
        {held ? <HeldService card={held} onBack={() => setHeld(null)} /> : null}
      </Layer>
    </>
  );
}

/** Why a service can't be used now. */
const HeldService = ({ card, onBack }: { card: ServiceCard; onBack: () => void }) => (
  <Scroll contentContainerStyle={styles.held}>
    <Txt as="title" header>
      {card.label}
    </Txt>
    <Txt>{card.description}</Txt>
    <Txt muted>{card.unavailable}</Txt>
    <View style={styles.back}>
      <Button title="Back" onPress={onBack} />
    </View>
  </Scroll>
);

const styles = StyleSheet.create({
  held: { gap: space.m, padding: space.xl },
  back: { paddingTop: space.s },
  notice: { gap: space.m },
  quiet: { marginBottom: -space.m },
});
