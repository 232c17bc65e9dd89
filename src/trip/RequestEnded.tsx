import { Notice } from '../ui/base/Notice';
import { TextLink } from '../ui/TextLink';
import type { RouteRequest } from './useRouteRequest';

/** Says how a request for a stop or destination ended, on the page that rider and driver look at anyway. */
export const RequestEnded = ({ request }: { request: Pick<RouteRequest, 'ended' | 'onEndRead'> }) =>
  request.ended ? (
    <Notice text={request.ended}>
      <TextLink title="Got it" onPress={request.onEndRead} />
    </Notice>
  ) : null;
