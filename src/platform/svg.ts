import NativeSvg, * as shapes from 'react-native-svg';

export const Svg = NativeSvg;
export const { Circle, Defs, G, LinearGradient, Path, Rect, Stop } = shapes;
