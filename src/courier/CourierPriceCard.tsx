import { Txt } from '../ui/base/Txt';
import { money } from '../ui/formats/money';
import { Card, Copy, Heading } from '../ui/kits/riderKit';
import type { CourierFare } from './fare';

type Props = { fare: CourierFare; driver?: boolean };

/** The price of a delivery, and what it comes to if the parcel has to go back. */
export function CourierPriceCard({ fare, driver = false }: Props) {
  const { return_terms: back } = fare;
  return (
    <Card>
      <Heading>Fixed delivery price</Heading>
      <Txt as="display">{money(fare.total_cents)}</Txt>
      <Copy muted>Includes the R5 booking fee. The price stays fixed before pickup.</Copy>
      <Heading>If delivery fails</Heading>
      <Copy>
        If the recipient is unavailable or refuses the parcel or cash before handover, the parcel returns to
        pickup. A verified delivery with unpaid cash owes the original fare only; no return fee applies.
      </Copy>
      <Copy>{`Verified return fee: ${money(back.return_fee_cents)}`}</Copy>
      <Copy>{`Total with a verified return: ${money(back.total_with_return_cents)}`}</Copy>
      <Copy muted>
        The booking fee is charged once. The return fee becomes due after the return PIN is verified at
        pickup.
      </Copy>
      {driver ? (
        <>
          <Copy>{`Delivery earnings: ${money(fare.driver_gross_earnings_cents)}`}</Copy>
          <Copy>{`Earnings including a verified return: ${money(back.total_driver_earnings_cents)}`}</Copy>
          <Copy muted>10% commission on transport. Cash has no card processing fee.</Copy>
        </>
      ) : (
        <>
          <Copy>You, the booker, are responsible for payment if the recipient cannot pay.</Copy>
          <Copy muted>Cash already confirmed is deducted from the amount still due.</Copy>
        </>
      )}
    </Card>
  );
}
