import { money } from '../../ui/formats/money';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { type SandboxOrder, type SandboxQuote, sandboxStatus } from './sandboxOrders';

type CardProps = { history: boolean; enabled: boolean; error: string };
export const SandboxCard = ({ history, enabled, error }: CardProps) => (
  <Card>
    <Heading>{history ? 'Card payment tests' : 'Test card payment'}</Heading>
    <Pill text="PAYFAST SANDBOX" />
    <Copy>Test checkout only. No real money moves, no ride is requested and no wallet is funded.</Copy>
    <Copy muted>Live card payments and driver payouts are still being prepared.</Copy>
    <ErrorNotice message={error} />
    {enabled ? null : (
      <Copy>Sandbox checkout is not enabled for this account. Cash remains available for rides.</Copy>
    )}
  </Card>
);

const notes: Partial<Record<SandboxOrder['status'], string>> = {
  PAID: 'No real money moved and no ride was requested.',
  PAID_LATE: 'No real money moved and no ride was requested.',
  OPENED:
    'Returning from checkout is not payment confirmation. This screen checks Payfast’s verified notification.',
  REVIEW: 'Keep this reference for review. Do not make another payment.',
};

type Props = {
  quote?: SandboxQuote;
  orders: readonly SandboxOrder[] | undefined;
  startable: boolean;
  /** The latest order's checkout was handed to the browser. */
  opened: boolean;
  busy: boolean;
  loading: boolean;
  error: string;
  onStart: () => void;
  onRefresh: () => void;
};
export function SandboxOrderList({ quote, orders, startable, opened, busy, ...list }: Props) {
  const blocked = busy || list.loading;
  const title = orders?.length ? 'Continue the existing sandbox test' : 'Pay the estimate in sandbox';
  return (
    <Card>
      {quote ? (
        <>
          <Copy>{`Quoted test amount: ${money(quote.standard_total_cents)}`}</Copy>
          <Copy muted>
            The test amount comes from your server quote. Cash is still the payment method for the ride
            Request button.
          </Copy>
        </>
      ) : null}
      <ErrorNotice message={list.error} />
      {!orders && !list.error ? <Copy muted>Checking previous test payments…</Copy> : null}
      {orders?.map((order) => (
        <Order key={order.id} {...order} />
      ))}
      {orders?.length === 0 ? <Copy muted>No sandbox payment tests yet.</Copy> : null}
      {startable ? (
        <Button title={busy ? 'Preparing checkout…' : title} disabled={blocked} onPress={list.onStart} />
      ) : null}
      {startable && opened ? (
        <Copy muted>
          If the browser did not open, use Continue the existing sandbox test. The same payment record will be
          recovered.
        </Copy>
      ) : null}
      <Button secondary title="Check payment status" disabled={blocked} onPress={list.onRefresh} />
      {quote ? null : (
        <Copy muted>
          Latest 20 sandbox tests. Start a test from an on-demand Standard Economy quote on Home.
        </Copy>
      )}
    </Card>
  );
}

const Order = (order: SandboxOrder) => {
  const note = notes[order.status];
  return (
    <>
      <Heading>{sandboxStatus(order)}</Heading>
      <Copy>{`${money(order.amount_cents)} · ${new Date(order.created_at).toLocaleString()}`}</Copy>
      <Copy muted>{`Reference: ${order.id}`}</Copy>
      {note ? <Copy muted>{note}</Copy> : null}
    </>
  );
};
