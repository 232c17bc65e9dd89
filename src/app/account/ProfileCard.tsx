import type { MeProfile } from '../../core/records/meProfile';
import type { PollingState } from '../../core/usePolling';
import { Button, Card, Copy, Heading } from '../../ui/kits/riderKit';

export const verificationStatus = (me: MeProfile | undefined) => me?.verification.overall_status;

type Props = {
  me: PollingState<MeProfile>;
  /** For riders, who prove here who they are. Drivers did so with their application. */
  onVerification?: () => void;
};

export function ProfileCard({ me, onVerification }: Props) {
  const { first_name, last_name, phone_e164, verification_level } = me.data?.profile ?? {};
  const given = (text: string | null | undefined) => text || 'Not supplied';
  return (
    <Card>
      {onVerification ? <Heading>Personal profile</Heading> : null}
      <Copy>Name: {given([first_name, last_name].filter(Boolean).join(' '))}</Copy>
      <Copy>Phone: {given(phone_e164)}</Copy>
      <Copy>Email: {given(me.data?.user.email)}</Copy>
      <Copy muted>
        Verification: {verificationStatus(me.data) || verification_level || 'Status unavailable'}
      </Copy>
      <Button title="Refresh profile" secondary disabled={me.loading} onPress={() => void me.refresh()} />
      {onVerification ? (
        <Button title="ID verification and review status" secondary onPress={onVerification} />
      ) : null}
      <Copy muted>
        {onVerification
          ? 'Your photo is saved during Secure Your Profile. Photo added is separate from government ID verification.'
          : 'To change your details or your photo, open Driver Portal and choose Account.'}
      </Copy>
    </Card>
  );
}
