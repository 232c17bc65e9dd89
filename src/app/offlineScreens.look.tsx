import type { Looks } from '../ui/look/Stage';
import { OfflineCover } from './offlineScreens';

const retry = () => undefined;
export default {
  offline: <OfflineCover busy={false} onRetry={retry} />,
  connecting: <OfflineCover busy onRetry={retry} />,
} satisfies Looks;
