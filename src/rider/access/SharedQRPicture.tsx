import { Path, Rect, Svg } from '../../platform/svg';
import { shared } from '../../ui/base/tokens';
import { walletColours } from '../../ui/kits/walletKit';
import { codePath, quietZone } from './codePath';

/** A code as the service made it. */
export function SharedQRPicture({
  modules,
  size,
}: {
  modules: readonly (readonly boolean[])[];
  size: number;
}) {
  const side = modules.length + 2 * quietZone;
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${side} ${side}`}>
      <Rect width={side} height={side} fill={shared.white} />
      <Path d={codePath(modules)} fill={walletColours.ink} />
    </Svg>
  );
}
