import { useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { hosts } from '../../core/build';
import { serviceNow } from '../../core/serviceTime';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { within } from '../../core/within';
import { openCheckout } from '../../platform/checkout';
import { randomUUID } from '../../platform/crypto';
import { ownOrigin } from '../../platform/ownOrigin';
import { useInFront } from '../../ui/useInFront';
import { SandboxCard, SandboxOrderList } from './SandboxOrderList';
import {
  canStart,
  readSandboxOrders,
  type SandboxQuote,
  safeSandboxCheckout,
  startSandboxOrder,
} from './sandboxOrders';

type Props = {
  api: ApiClient;
  /** A price that could be paid in a test. */
  quote?: SandboxQuote;
  /** Shows the earlier tests, also to those who can't begin one. */
  history?: boolean;
};

/** Card payments that are only tried out. */
export function PayfastSandbox({ api, quote, history = false }: Props) {
  const owner = api.session?.user.id ?? '';
  const config = usePolling(() => api.request('/v1/payments/payfast/config'), owner, 60_000);
  const enabled = config.data?.enabled === true;
  if (!history && !enabled) return null;
  return (
    <>
      <SandboxCard history={history} enabled={enabled} error={history ? config.error : ''} />
      {enabled ? <SandboxOrders key={`${owner} ${quote?.id}`} api={api} quote={quote} /> : null}
    </>
  );
}

function SandboxOrders({ api, quote }: Pick<Props, 'api' | 'quote'>) {
  const poll = usePolling(() => readSandboxOrders(api, quote?.id), '');
  const { busy, error, run } = useAction();
  const request = useRef(randomUUID());
  const [opened, setOpened] = useState('');
  const inFront = useInFront();
  const [latest] = poll.data ?? [];

  async function start() {
    if (!quote || (!latest && Date.parse(quote.expires_at) <= serviceNow())) {
      throw new Error('Get a fresh quote before starting a card test.');
    }
    const { order, checkout } = await startSandboxOrder(api, quote.id, request.current);
    request.current = order.request_id;
    await poll.refresh();
    setOpened('');
    if (checkout === null || !inFront()) return;
    if (!safeSandboxCheckout(checkout, order.id, ownOrigin ?? `https://${hosts.api}`)) {
      throw new Error('The checkout address could not be verified.');
    }
    setOpened(order.id);
    await within(2000, openCheckout(checkout), () => undefined);
  }

  return (
    <SandboxOrderList
      quote={quote}
      orders={poll.data}
      startable={quote !== undefined && poll.data !== undefined && canStart(latest)}
      opened={opened !== '' && opened === latest?.id}
      busy={busy}
      loading={poll.loading}
      error={error || poll.error}
      onStart={() => void run(start)}
      onRefresh={() => void poll.refresh()}
    />
  );
}
