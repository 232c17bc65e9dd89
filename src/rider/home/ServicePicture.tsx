import { type AtlasBox, AtlasPicture } from '../../ui/pictures/AtlasPicture';
import type { ServiceId } from './homeServices';

const atlas = {
  picture: require('../../../assets/service-pictures-v0580.png'),
  width: 1086,
  height: 1448,
};
const boxes: Record<ServiceId, AtlasBox> = {
  luxury: [20, 78, 582, 307],
  women: [666, 8, 334, 380],
  send: [62, 410, 466, 306],
  schedule: [615, 408, 423, 290],
  comfort: [118, 723, 303, 373],
  together: [518, 734, 568, 321],
  share: [20, 1100, 504, 315],
  assisted: [601, 1057, 485, 377],
};

type Props = { kind: ServiceId; width?: number; height?: number };
export const ServicePicture = ({ kind, width = 82, height = 64 }: Props) => (
  <AtlasPicture atlas={atlas} box={boxes[kind]} width={width} height={height} />
);
