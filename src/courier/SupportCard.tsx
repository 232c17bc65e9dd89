import { Button, Card, Copy, Heading } from '../ui/kits/riderKit';

type Props = {
  /** Leads to the support team. */
  onHelp?: () => void;
  /** A driver has the parcel. If nobody takes it, only support can end the delivery. */
  carried: boolean;
  onSafety: () => void;
};

/** The way out where a parcel can neither be handed over nor brought back. */
export const SupportCard = ({ onHelp, carried, onSafety }: Props) => (
  <Card>
    <Heading>Need help?</Heading>
    <Copy>Contact VURO for cancellations, vehicle problems, unpaid returns or other delivery issues.</Copy>
    {onHelp && carried ? (
      <Copy muted>
        Nobody is there to take the parcel back, it is the wrong one, or the vehicle broke down on the way
        back? Support ends the delivery for both of you.
      </Copy>
    ) : null}
    {onHelp ? (
      <Button
        title={carried ? 'Ask support to end this delivery' : 'Contact support'}
        secondary
        onPress={onHelp}
      />
    ) : null}
    <Button title="Open safety and support" secondary onPress={onSafety} />
  </Card>
);
