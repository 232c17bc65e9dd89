import { Image, type ImageSourcePropType, View } from 'react-native';
import { tones } from './base/tokens';
import { Icon } from './Icon';

type Size = { width: number; height: number };
type Props = Partial<Size> & { code?: string | null };

/** A ride category as a picture. The words beside it say the same, so it is decoration only. */
export function RiderVehiclePicture({ code, width = 94, height = 48 }: Props) {
  const own = wholePictures[code ?? ''];
  const box = boxes[code ?? ''];
  return (
    <View
      aria-hidden
      style={{ width, height, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' }}
    >
      {own ? (
        <StandaloneVehicle picture={own} width={width} height={height} />
      ) : box ? (
        <AtlasVehicle box={box} width={width} height={height} />
      ) : (
        <Icon name="car" size={Math.min(42, height)} color={tones.plan.muted} />
      )}
    </View>
  );
}

const wholePictures: Record<string, ImageSourcePropType> = {
  BAKKIE: require('../../assets/ride-bakkie-3d-v0990.png'),
  XL_LUXURY: require('../../assets/ride-xl-luxury-black-v0990.png'),
  XXL_LUXURY: require('../../assets/ride-xxl-luxury-black-v0990.png'),
};

const StandaloneVehicle = ({ picture, ...size }: Size & { picture: ImageSourcePropType }) => (
  <Image source={picture} alt="" resizeMode="contain" style={size} />
);

/** The other categories share one picture, in which each has its box. */
const atlas = { picture: require('../../assets/ride-vehicles-v0610.png'), width: 1024, height: 1536 };
type Box = readonly [left: number, top: number, width: number, height: number];
const boxes: Record<string, Box> = {
  ECONOMY: [210, 6, 610, 294],
  COMFORT: [165, 299, 710, 299],
  PREMIUM: [125, 596, 800, 298],
  XL: [115, 892, 805, 326],
  XXL: [115, 1217, 805, 319],
};

function AtlasVehicle({ box: [left, top, wide, high], width, height }: Size & { box: Box }) {
  const scale = Math.min(width / wide, height / high);
  return (
    <View style={{ width: wide * scale, height: high * scale, overflow: 'hidden' }}>
      <Image
        source={atlas.picture}
        alt=""
        resizeMode="stretch"
        style={{
          position: 'absolute',
          left: -left * scale,
          top: -top * scale,
          width: atlas.width * scale,
          height: atlas.height * scale,
        }}
      />
    </View>
  );
}
