import { LiveSelfieView } from './LiveSelfie';
import type { Looks } from './look/Stage';

const nothing = () => undefined;

export default {
  opening: <LiveSelfieView ready={false} busy={false} onTake={nothing} onClose={nothing} />,
  ready: <LiveSelfieView ready busy={false} onTake={nothing} onClose={nothing} />,
  taking: <LiveSelfieView ready busy onTake={nothing} onClose={nothing} />,
} satisfies Looks;
