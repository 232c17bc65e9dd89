import { Empty } from '../../ui/Empty';
import { FootedPage } from '../../ui/FootedPage';
import { Button } from '../../ui/kits/riderKit';

type Props = { onSafety: () => void; onReturn: () => void };

/** Asks a driver on a trip on which something looked unusual. */
export const DriverSafetyPhase6Checkin = ({ onSafety, onReturn }: Props) => (
  <FootedPage
    footer={
      <>
        <Button title="I need help" danger onPress={onSafety} />
        <Button title="Return to Trip (check-in stays open)" secondary onPress={onReturn} />
      </>
    }
  >
    <Empty
      icon="shield"
      title="Are You Okay?"
      text="Vuro noticed something unusual during your trip. We just want to check that everything is okay."
    />
  </FootedPage>
);
