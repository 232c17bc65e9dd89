import { money } from '../../ui/formats/money';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import type { BookerBalance } from './bookingGates';

const kinds: Record<string, string> = { DELIVERY: 'delivery', RETURN: 'return' };

type Props = {
  data: BookerBalance | undefined;
  error: string;
  onOpen: (jobId: string) => void;
  onRefresh: () => void;
};

/** Unpaid deliveries, which keep the rider from booking. */
export const CourierBalanceCard = ({ data, error, onOpen, onRefresh }: Props) => {
  const blocked = data?.booking_blocked === true;
  if (!blocked && !error) return null;
  return (
    <Card>
      <Heading>{blocked ? 'Unpaid Courier balance' : 'Checking your booking balance'}</Heading>
      <ErrorNotice message={error} />
      {blocked ? (
        <>
          <Copy>{`${money(data.outstanding_cents)} remains unpaid for Courier deliveries or returns.`}</Copy>
          <Copy muted>
            Arrange payment with VURO support and the assigned Driver. New bookings are paused until the full
            remaining cash is received and recorded.
          </Copy>
          {data.dues.map(({ job_id, debt_kind, amount_cents }) => (
            <Button
              key={`${job_id} ${debt_kind}`}
              title={`View unpaid ${kinds[debt_kind] ?? 'Courier'} · ${money(amount_cents)}`}
              secondary
              onPress={() => onOpen(job_id)}
            />
          ))}
        </>
      ) : null}
      <Button title="Refresh booking balance" secondary onPress={onRefresh} />
    </Card>
  );
};
