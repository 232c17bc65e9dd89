import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space } from '../ui/base/tokens';
import { shortMoney } from '../ui/formats/money';
import { ratingText } from '../ui/formats/rating';
import { Icon, type IconName } from '../ui/Icon';
import { IconTile } from '../ui/IconTile';
import { pickupViewStyles as colours, PickupButton } from '../ui/kits/pickupKit';
import { Counted, withUnread } from '../ui/Pill';
import { initials } from '../ui/page/layout';
import { useShort } from '../ui/useShort';
import { rideTierLabel } from './rideCatalogue';

type Text = string | null | undefined;
export type DriverVehicle = {
  make?: Text;
  model?: Text;
  colour?: Text;
  registration_number?: Text;
};
export type DriverRating = { score: number; completedTrips: number };

type Props = {
  name: Text;
  vehicle: DriverVehicle | null | undefined;
  tier: Text;
  /** When the driver will be there, in words. */
  eta?: string;
  fare?: number | null;
  onCall?: () => void;
  canCall?: boolean;
  /** Without it there is no button for messages. */
  onMessage?: () => void;
  /** How many of the driver's messages the rider hasn't read. */
  unread?: number;
  /** Beside a PIN there is room only for what tells the right car from others. */
  pinMode?: boolean;
  portrait?: ReactNode;
  vehiclePhoto?: ReactNode;
  rating?: DriverRating | null;
  mode?: 'pickup' | 'active' | 'receipt';
};

/** Who drives, and by what the rider knows the car. */
export function AssignedDriverCard({ pinMode = false, mode = 'pickup', ...card }: Props) {
  const { name, vehicle, rating } = card;
  const receipt = mode === 'receipt';
  const short = useShort() && !receipt && !pinMode;
  const driver = name || (receipt ? 'Driver details unavailable' : 'Loading driver details…');
  const car = (
    <Vehicle vehicle={vehicle} tier={card.tier} photo={card.vehiclePhoto} receipt={receipt} plated={!short} />
  );
  return (
    <View style={{ gap: pinMode ? 8 : 10 }}>
      {short ? (
        // In large text, the plate and the way to call the driver come before all else.
        <View>
          <Plate vehicle={vehicle} />
          <Txt as="value" grow={1.5} color={colours.ink}>
            {driver}
          </Txt>
        </View>
      ) : (
        <View style={styles.row}>
          <Portrait name={name} size={receipt ? 56 : pinMode ? 60 : 80} picture={card.portrait} />
          <View style={styles.beside}>
            <Txt as="heading" color={colours.ink} style={styles.semibold}>
              {driver}
            </Txt>
            {pinMode ? <PlateLine vehicle={vehicle} /> : <Standing rating={rating} />}
          </View>
        </View>
      )}
      {pinMode || short ? null : car}
      {pinMode || receipt ? null : <Contact {...card} />}
      {short ? car : null}
      {pinMode || mode !== 'pickup' ? null : <Figures eta={card.eta ?? ''} fare={card.fare} />}
    </View>
  );
}

const Portrait = ({ name, size, picture }: { name: Text; size: number; picture: ReactNode }) => (
  <View
    accessible
    role="img"
    aria-label={picture ? 'Driver profile photo' : 'Driver profile photo unavailable'}
    style={[styles.portrait, { width: size, height: size, borderRadius: size / 2 }]}
  >
    {picture ??
      (name?.trim() ? (
        <Txt color={colours.ink} grow={1} style={styles.initials}>
          {initials(name)}
        </Txt>
      ) : (
        <Icon name="user" size={34} color={colours.muted} />
      ))}
  </View>
);

const PlateLine = ({ vehicle }: Pick<Props, 'vehicle'>) => (
  <Txt color={colours.ink}>
    {vehicle?.registration_number || 'Plate unavailable'}
    <Txt color={colours.muted}>{` · ${vehicle?.colour || 'Vehicle colour unavailable'}`}</Txt>
  </Txt>
);

const tripCount = new Intl.NumberFormat('en-ZA');

function Standing({ rating }: Pick<Props, 'rating'>) {
  const known =
    rating &&
    rating.score >= 1 &&
    rating.score <= 5 &&
    Number.isSafeInteger(rating.completedTrips) &&
    rating.completedTrips >= 0;
  if (!known) return <Txt color={colours.muted}>Your assigned driver</Txt>;
  return (
    <View style={styles.rating}>
      <Txt aria-hidden color="#FFB62E">
        ★
      </Txt>
      <Txt color={colours.ink}>
        {ratingText(rating.score)}
        <Txt
          as="small"
          color={colours.muted}
        >{` (${tripCount.format(rating.completedTrips)} ${rating.completedTrips === 1 ? 'trip' : 'trips'})`}</Txt>
      </Txt>
    </View>
  );
}

function Plate({ vehicle }: Pick<Props, 'vehicle'>) {
  const plate = vehicle?.registration_number;
  return (
    <View style={styles.plate}>
      <Txt selectable grow={1.3} color={colours.ink} style={plate ? styles.number : undefined}>
        {plate || 'Plate unavailable'}
      </Txt>
    </View>
  );
}

type VehicleProps = Pick<Props, 'vehicle' | 'tier'> & { photo: ReactNode; receipt: boolean; plated: boolean };
function Vehicle({ vehicle, tier, photo, receipt, plated }: VehicleProps) {
  const model = joined(' ', vehicle?.make, vehicle?.model);
  const kind = joined(' · ', tier && rideTierLabel(tier), vehicle?.colour);
  return (
    <View style={styles.row}>
      {/* Any picture of another car would mislead a rider who looks for this one. */}
      {photo ?? (
        <IconTile icon="car" size={receipt ? 56 : 80} iconSize={receipt ? 36 : 52} round={radius.l} />
      )}
      <View style={styles.beside}>
        <Txt color={colours.ink} style={styles.semibold}>
          {model || (receipt ? 'Vehicle details unavailable' : 'Loading vehicle details…')}
        </Txt>
        <Txt as="small" color={colours.muted}>
          {kind || 'Vehicle colour unavailable'}
        </Txt>
        {plated ? <Plate vehicle={vehicle} /> : null}
      </View>
    </View>
  );
}

const joined = (by: string, ...parts: Text[]) => parts.filter(Boolean).join(by);

/** They may come to where a finger has just pressed something else: at the door, the car's check stands there before. */
const Contact = ({ onCall, canCall = false, onMessage, unread = 0 }: Props) => (
  <View style={styles.buttons}>
    {onCall ? (
      <View style={styles.half}>
        <PickupButton title="Call" icon="phone" disabled={!canCall} final onPress={onCall} />
      </View>
    ) : null}
    {onMessage ? (
      <View style={styles.half}>
        <Counted count={unread}>
          <PickupButton
            title="Message"
            label={withUnread('Message', unread)}
            icon="message"
            final
            onPress={onMessage}
          />
        </Counted>
      </View>
    ) : null}
  </View>
);

/** What stands for the minutes until the driver comes once they are there. */
export const atPickup = 'At pickup';

const Figures = ({ eta, fare }: { eta: string; fare: number | null | undefined }) => (
  <View style={styles.figures}>
    <View style={styles.sideBySide}>
      <Figure icon="clock" value={eta} caption={eta === atPickup ? 'Driver status' : 'ETA'} />
      <Figure icon="paymentCard" value={shortMoney(fare)} caption="Estimated fare" />
    </View>
    {eta === atPickup ? (
      <Txt as="small" color={colours.muted}>
        Waiting may add to this fare.
      </Txt>
    ) : null}
  </View>
);

const Figure = ({ icon, value, caption }: { icon: IconName; value: string; caption: string }) => (
  <View style={styles.figure}>
    <Icon name={icon} size={20} color={colours.muted} />
    <View style={styles.shrink}>
      <Txt color={colours.ink} style={styles.value}>
        {value}
      </Txt>
      <Txt as="small" color={colours.muted}>
        {caption}
      </Txt>
    </View>
  </View>
);

const styles = StyleSheet.create({
  shrink: { flexShrink: 1 },
  semibold: { fontWeight: '600' },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
  beside: { flexGrow: 1, flexShrink: 1, flexBasis: 120, gap: 2 },
  portrait: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: shared.info.fill,
  },
  initials: { fontSize: 24, lineHeight: 30, fontWeight: '600' },
  rating: { flexDirection: 'row', gap: 4 },
  plate: {
    alignSelf: 'flex-start',
    marginTop: 4,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: 6,
    backgroundColor: shared.white,
  },
  number: { fontSize: 17, fontWeight: '600', fontFamily: 'monospace' },
  // With large text they stand one above the other.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexGrow: 1 },
  figures: {
    minHeight: 51,
    gap: space.s,
    paddingTop: space.s,
    borderTopWidth: 1,
    borderTopColor: colours.line,
    overflow: 'hidden',
  },
  // Each figure has a line at its left. The margin pushes the first one's out of sight, in every row.
  sideBySide: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.s, marginLeft: -13 },
  figure: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderLeftWidth: 1,
    borderLeftColor: colours.line,
  },
  value: { fontSize: 16 },
});
