import type { Role } from '../../core/buildConfig';
import { Card, Copy, Heading } from '../../ui/kits/riderKit';

const texts: Record<Role, string[]> = {
  rider: [
    'Cancellation and early-ending reasons are available inside active rides. For complaints, lost property and all other questions, open the Help centre.',
    'No emergency monitoring service is established in this test build. Use your phone’s emergency dialler for urgent help.',
  ],
  driver: [
    'For a safety concern, use Emergency / SOS from Home. For ratings questions, open Driver Rating and choose Get help with ratings.',
    'For immediate danger, call emergency services directly. A panic alert to Vuro does not call emergency responders.',
  ],
};

export const HelpCard = ({ role }: { role: Role }) => (
  <Card>
    <Heading>Help & support</Heading>
    <Copy>
      For a trip problem, open the ride in {role === 'rider' ? 'Activity' : 'Trips'} and keep its ride ID.
    </Copy>
    {texts[role].map((text) => (
      <Copy key={text} muted>
        {text}
      </Copy>
    ))}
  </Card>
);
