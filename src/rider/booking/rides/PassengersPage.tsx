import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { PlanButton } from '../../../ui/kits/planKit';
import { ReviewPassengerSelector } from '../ReviewPassengerSelector';

type Props = {
  passengers: number;
  /** Of the largest car. */
  seats: number;
  onChange: (count: number) => void;
  onClose: () => void;
};

/** How many ride along, asked where that decides which cars there are. */
export const PassengersPage = ({ passengers, seats, onChange, onClose }: Props) => (
  <View style={{ gap: space.m, padding: space.l }}>
    <ReviewPassengerSelector
      value={passengers}
      max={seats}
      disabled={false}
      onChange={onChange}
      onChangeVehicle={onClose}
    />
    <Txt as="small" muted>
      Only cars with a seat for everybody are shown.
    </Txt>
    <PlanButton title="Show rides" onPress={onClose} />
  </View>
);
