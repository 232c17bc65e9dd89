import { Linking } from 'react-native';
import { supportEmail } from '../../core/support';
import type { Job } from '../../core/trip';
import { Txt } from '../../ui/base/Txt';
import { FootedPage } from '../../ui/FootedPage';
import { PickupButton, PickupNotice } from '../../ui/kits/pickupKit';
import { Layer } from '../../ui/layers/Layer';
import { TopBar } from '../../ui/TopBar';

type Props = {
  job: Pick<Job, 'id'>;
  visible: boolean;
  onClose: () => void;
  /** Leads to the safety tools of the place that opened it. */
  onSafety: () => void;
};

/** Where a rider turns with a question about a ride; it needs no connection. */
export const RiderTripHelp = ({ visible, onClose, ...help }: Props) => (
  <Layer open={visible} label="Help centre" onClose={onClose}>
    <TripHelpPage {...help} onClose={onClose} />
  </Layer>
);

export const TripHelpPage = ({ job, onClose, onSafety }: Omit<Props, 'visible'>) => (
  <FootedPage top={<TopBar title="Help centre" centred onBack={onClose} />}>
    <Txt as="heading" header>
      Get urgent help
    </Txt>
    <Txt>
      If you are in immediate danger, use your phone’s emergency calling options now. Do not wait for a
      general support case or email response.
    </Txt>
    <PickupButton primary title="Open trip safety tools" icon="shield" onPress={onSafety} />
    <Txt as="heading" header>
      Contact our support team
    </Txt>
    <PickupNotice text={`Write to ${supportEmail} and name this ride. Nobody answers there at once.`} />
    <Txt selectable>{`Ride reference: ${job.id}`}</Txt>
    <PickupButton
      title="Write to support"
      icon="message"
      onPress={() =>
        void Linking.openURL(
          `mailto:${supportEmail}?subject=${encodeURIComponent(`VURO ride ${job.id}`)}`,
        ).catch(() => undefined)
      }
    />
  </FootedPage>
);
