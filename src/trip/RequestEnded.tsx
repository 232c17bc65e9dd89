import { useEffect, useEffectEvent } from 'react';
import { Notice } from '../ui/base/Notice';
import { TextLink } from '../ui/TextLink';
import type { RouteRequest } from './useRouteRequest';

type Props = { request: Pick<RouteRequest, 'ended' | 'onEndRead'> };

/**
 * Says how a request for a stop or destination ended, on the page that rider and driver look at anyway. It goes by
 * itself: a driver at the wheel has no hand for it.
 */
export function RequestEnded({ request: { ended, onEndRead } }: Props) {
  const leave = useEffectEvent(onEndRead);
  useEffect(() => {
    const timer = ended ? setTimeout(() => leave(), 20_000) : undefined;
    return () => clearTimeout(timer);
  }, [ended]);
  return ended ? (
    <Notice text={ended}>
      <TextLink title="Got it" onPress={onEndRead} />
    </Notice>
  ) : null;
}
