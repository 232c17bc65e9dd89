import { Button, Card, Copy, Heading } from '../../ui/kits/riderKit';

type Props = { sending: boolean; busy: boolean; onFind: () => void; onRetry: () => void };

const waiting = 'Please wait while VURO checks this request.';

/** A ride request whose outcome is in doubt, where it shares the page with others. */
export const SavedRideCard = ({ sending, busy, onFind, onRetry }: Props) => (
  <Card>
    <Heading>{sending ? 'Requesting your ride…' : 'Recover your booking'}</Heading>
    <Copy muted>
      {sending
        ? waiting
        : 'A request is saved on this phone. Check its result before making another booking.'}
    </Copy>
    <Button title="Find my booking" disabled={busy || sending} onPress={onFind} />
    <Button
      title="Retry the same saved booking"
      secondary
      disabled={busy || sending}
      final
      onPress={onRetry}
    />
  </Card>
);

export const SavedCourierCard = ({
  sending,
  busy,
  onFind,
  onRetry,
  reference,
}: Props & { reference: string }) => (
  <Card>
    <Heading>{sending ? 'Sending your Courier request' : 'Recover your Courier request'}</Heading>
    <Copy muted>
      {sending
        ? waiting
        : `Check this saved request before starting another booking. Request reference: ${reference}`}
    </Copy>
    <Button title="Find my Courier booking" disabled={busy || sending} onPress={onFind} />
    <Button
      title="Retry the same Courier request"
      secondary
      disabled={busy || sending}
      final
      onPress={onRetry}
    />
  </Card>
);

type ShareProps = {
  /** How the shared ride stands, as its own page tells. */
  standing: string | null;
  onOpen: () => void;
};
export const SavedRideShareCard = ({ standing, onOpen }: ShareProps) => (
  <Card>
    <Heading>Ride Share request</Heading>
    <Copy muted>
      {standing ?? 'A shared request is saved on this phone. Open it before starting another booking.'}
    </Copy>
    <Button title="Open Ride Share" onPress={onOpen} />
  </Card>
);
