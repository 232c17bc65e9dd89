import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';
import { everySecond } from '../core/useClock';
import { Notice } from '../ui/base/Notice';
import { useReached } from '../ui/layers/useTopLevel';
import { TextLink } from '../ui/TextLink';
import type { RouteRequest } from './useRouteRequest';

type Props = { request: Pick<RouteRequest, 'ended' | 'agreed' | 'onEndRead'> };

/**
 * Says how a request for a stop or destination ended, on the page that rider and driver look at anyway. What was agreed
 * goes by itself once it was in sight for a while: a driver at the wheel has no hand for it. A refusal stays, or whoever
 * had put the phone down would believe that the car will stop.
 */
export function RequestEnded({ request: { ended, agreed, onEndRead } }: Props) {
  const leave = useEffectEvent(onEndRead);
  const reached = useReached();
  useEffect(() => {
    if (!ended || !agreed || !reached) return undefined;
    let seconds = 0;
    return everySecond(() => {
      if (AppState.currentState === 'active' && ++seconds === 20) leave();
    });
  }, [ended, agreed, reached]);
  return ended ? (
    <Notice text={ended}>
      <TextLink title="Got it" onPress={onEndRead} />
    </Notice>
  ) : null;
}
