import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { TRIP_BLUE, TRIP_MUTED, tripValue } from '../../ui/kits/driverTripKit';
import { Button, Card, Copy, Heading } from '../../ui/kits/riderKit';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import { useShort } from '../../ui/useShort';

type Props = {
  state: 'shown' | 'loading' | 'missing' | 'failed';
  address?: string | null;
  /** Names the photo, whose address is signed anew now and then. */
  photo?: string;
  riderName?: string | null;
  etaLabel?: string;
  /** The rider is still to be met. */
  pickup?: boolean;
  /** One row, for a page that says the rest itself. */
  compact?: boolean;
  busy?: boolean;
  onImageError?: () => void;
  onRefresh?: () => void;
};

/** A rider's face and name; it is the name that a driver confirms. */
export function DriverRiderPhotoView({ compact = false, ...props }: Props) {
  return compact ? <RiderRow {...props} /> : <RiderCard {...props} />;
}

function RiderRow({ riderName, ...props }: Props) {
  const short = useShort();
  return (
    <View style={styles.row}>
      <Face {...props} size={52} label="Rider profile photo for recognition only" />
      <View style={styles.names}>
        <Txt grow={1.3} style={tripValue}>
          {riderName?.trim() || 'Assigned rider'}
        </Txt>
        {short ? null : (
          <Txt as="small" color={TRIP_MUTED}>
            {props.state === 'shown' ? 'Photo for recognition only' : 'Confirm booking name at pickup'}
          </Txt>
        )}
      </View>
      {props.state === 'loading' ? <ActivityIndicator color={TRIP_BLUE} aria-hidden /> : null}
    </View>
  );
}

const explanations = {
  shown: 'Use this photo to help recognise your rider at pickup.',
  loading: 'Loading rider photo…',
  missing: 'No saved rider photo is available.',
  failed: 'The rider photo could not be loaded. Refresh to try again.',
};

const RiderCard = ({ riderName, etaLabel, pickup = true, busy, onRefresh, ...props }: Props) => (
  <Card>
    <View style={styles.heading}>
      <Heading>{pickup ? 'Meet your rider' : 'Your rider'}</Heading>
      {pickup ? (
        <View accessible aria-label="Pickup arrival estimate" aria-valuetext={eta(etaLabel)}>
          <Txt style={tripValue}>{eta(etaLabel)}</Txt>
        </View>
      ) : null}
    </View>
    <View style={styles.row}>
      <View>
        <Face {...props} size={98} label="Rider profile photo for pickup" />
        {props.state === 'loading' ? (
          <ActivityIndicator color={TRIP_BLUE} aria-hidden style={styles.veil} />
        ) : null}
      </View>
      <View style={styles.names}>
        <Txt style={tripValue}>{riderName?.trim() || 'Your rider'}</Txt>
        <Txt as="small">Rider profile photo</Txt>
        <Copy muted>{explanations[props.state]}</Copy>
      </View>
    </View>
    {props.state === 'failed' ? (
      <Button title="Refresh rider photo" secondary disabled={busy} onPress={() => onRefresh?.()} />
    ) : null}
    {pickup ? (
      <Notice
        icon="info"
        text="Confirm the booking name before your rider gets in. A photo alone does not verify identity."
      />
    ) : null}
  </Card>
);

const eta = (label: string | undefined) => label || 'ETA unavailable';

type FaceProps = Pick<Props, 'state' | 'photo' | 'onImageError'> & { size: number; label: string };
const Face = ({ address, ...face }: FaceProps & Pick<Props, 'address'>) =>
  face.state === 'shown' && address ? (
    <Photo {...face} address={address} />
  ) : (
    <IconTile icon="user" size={face.size} />
  );

/** Nothing of a rider's face stays on the driver's phone. */
function Photo({ address, photo, onImageError, size, label }: FaceProps & { address: string }) {
  const uri = useStoredPhoto(address, onImageError, photo);
  if (!uri) return <IconTile icon="user" size={size} />;
  return (
    <Image
      accessible
      role="img"
      aria-label={label}
      source={{ uri }}
      fadeDuration={0}
      onError={onImageError}
      style={{ width: size, height: size, borderRadius: size / 2 }}
    />
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  names: { flex: 1, gap: 2 },
  veil: { ...StyleSheet.absoluteFill, borderRadius: 49, backgroundColor: '#EFF5FED0' },
});
