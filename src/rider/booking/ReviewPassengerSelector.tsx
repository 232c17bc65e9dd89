import { View } from 'react-native';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import { PlanButton, PlanCard } from './planKit';
import { people } from './ReviewSummaries';

export type ReviewPassengerSelectorProps = {
  /** Null until the rider has chosen. */
  value?: number | null;
  /** As many as the vehicle takes. */
  max: number;
  disabled: boolean;
  onChange: (count: number) => void;
  onChangeVehicle: () => void;
};

export function ReviewPassengerSelector({
  value = null,
  max,
  disabled,
  onChange,
  onChangeVehicle,
}: ReviewPassengerSelectorProps) {
  const limit = Math.max(1, Math.min(8, Math.trunc(max)));
  return (
    <PlanCard>
      <View>
        <Txt as="heading" header>
          Passengers
        </Txt>
        <Txt as="small" muted>
          Including you
        </Txt>
        <Txt as="small" muted>{`Up to ${people(limit)}`}</Txt>
      </View>
      {value !== null && value > limit ? (
        <>
          <Txt color={shared.danger}>Your saved passenger count does not fit this vehicle.</Txt>
          <PlanButton secondary title="Change vehicle" disabled={disabled} onPress={onChangeVehicle} />
        </>
      ) : (
        <Segments
          role="radio"
          look="pill"
          options={Array.from({ length: limit }, (_, at) => ({
            id: at + 1,
            title: `${at + 1}`,
            label: people(at + 1),
          }))}
          value={value ?? 0}
          onChange={(count) => disabled || onChange(count)}
        />
      )}
    </PlanCard>
  );
}
