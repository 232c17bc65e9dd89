import { Notice } from '../ui/base/Notice';
import { TextLink } from '../ui/TextLink';
import type { RouteRequest } from './useRouteRequest';

/** What came of a stop or destination that one of the two asked for, where people look anyway. */
export const RequestEnded = ({ request }: { request: Pick<RouteRequest, 'ended' | 'onEndRead'> }) =>
  request.ended ? (
    <Notice text={request.ended}>
      <TextLink title="Got it" onPress={request.onEndRead} />
    </Notice>
  ) : null;
