import { type Dispatch, type SetStateAction, useState } from 'react';
import type { TextInputProps } from 'react-native';
import { CourierChoices } from '../../courier/CourierChoices';
import {
  type CourierForm,
  type CourierTierCode,
  courierPassengerLimit,
  courierTierNames,
} from '../../courier/form';
import { LocationField } from '../../maps/LocationField';
import { Field } from '../../ui/base/Field';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PlanCard, PlanSection } from '../../ui/kits/planKit';

type Place = 'pickup' | 'destination';
type Props = {
  form: CourierForm;
  /** The place that is being entered. */
  place: Place | null;
  disabled: boolean;
  onPlace: Dispatch<SetStateAction<Place | null>>;
  onChange: (changes: Partial<CourierForm>) => void;
};

const tiers = (Object.keys(courierTierNames) as CourierTierCode[]).map((value) => ({
  value,
  label: courierTierNames[value],
}));
const names: Readonly<Record<Place, string>> = { pickup: 'Pickup', destination: 'Destination' };
const name = { maxLength: 100, autoCapitalize: 'words' } satisfies TextInputProps;
const phone = { maxLength: 30, keyboardType: 'phone-pad' } satisfies TextInputProps;

/** What is sent, from whom to whom, and who pays. */
export function CourierFormView({ form, place, disabled, onPlace, onChange }: Props) {
  type Texts = 'sender' | 'senderPhone' | 'recipient' | 'recipientPhone' | 'description' | 'weight';
  const input = (field: Texts, label: string, how: TextInputProps) => (
    <Field
      {...how}
      label={label}
      value={form[field]}
      editable={!disabled}
      onChangeText={(text) => onChange({ [field]: text })}
    />
  );
  const row = (at: Place) => (
    <Row
      last={at === 'destination'}
      lead={<Icon name={at === 'pickup' ? 'parcel' : 'pin'} color={tones.plan.accent} />}
      title={form[at]?.address || `Choose parcel ${at}`}
      detail={form[at] ? names[at] : undefined}
      end={<Icon name="chevron" size={18} color={tones.plan.muted} />}
      disabled={disabled}
      onPress={() => onPlace(at)}
    />
  );
  const address = (at: Place) =>
    form[at] && place !== at ? (
      row(at)
    ) : (
      <LocationField
        autoFocus
        label={names[at]}
        value={form[at]}
        disabled={disabled}
        onChange={(point) => onChange({ [at]: point })}
        onSelected={() => onPlace((open) => (open === at ? null : open))}
        closed={place === at ? null : row(at)}
      />
    );
  return (
    <>
      <Arrangement disabled={disabled} />
      <PlanCard>
        <CourierChoices
          label="Courier vehicle"
          choices={tiers}
          value={form.tier}
          disabled={disabled}
          onChange={(tier) => onChange({ tier })}
        />
      </PlanCard>
      <PlanCard>
        <PlanSection title="Parcel route">
          {address('pickup')}
          {address('destination')}
        </PlanSection>
      </PlanCard>
      <PlanCard>
        <PlanSection title="Sender and recipient">
          {input('sender', 'Sender name', name)}
          {input('senderPhone', 'Sender phone (+27…)', phone)}
          {input('recipient', 'Recipient name', name)}
          {input('recipientPhone', 'Recipient phone (+27…)', phone)}
          <Txt as="small" muted>
            Share the pickup PIN with the sender and the delivery PIN with the recipient when requested.
          </Txt>
        </PlanSection>
      </PlanCard>
      <PlanCard>
        <PlanSection title="One small sealed parcel">
          {input('description', 'Parcel description', { maxLength: 500 })}
          {input('weight', 'Total weight in grams (maximum 1000)', {
            maxLength: 4,
            keyboardType: 'number-pad',
          })}
          <Txt as="small" muted>
            Current controlled-test limit: one parcel, up to 1 kg.
          </Txt>
          <CourierChoices
            label="Accompanying passengers"
            choices={[
              { value: 0, label: 'No accompanying passenger' },
              { value: 1, label: 'One accompanying passenger' },
            ].slice(0, courierPassengerLimit(form.tier) + 1)}
            value={form.passengers}
            disabled={disabled}
            onChange={(passengers) => onChange({ passengers })}
          />
        </PlanSection>
      </PlanCard>
      <PlanCard>
        <CourierChoices
          label="Who pays the delivery cash?"
          choices={[
            { value: 'SENDER', label: 'Sender pays at pickup' },
            { value: 'RECIPIENT', label: 'Recipient pays at delivery' },
          ]}
          value={form.payer}
          disabled={disabled}
          onChange={(payer) => onChange({ payer })}
        />
      </PlanCard>
    </>
  );
}

/** Sending and receiving are booked alike: only the hint about the addresses differs. */
function Arrangement({ disabled }: { disabled: boolean }) {
  const [value, setValue] = useState<'SEND' | 'RECEIVE'>('SEND');
  return (
    <PlanCard>
      <CourierChoices
        label="What are you arranging?"
        choices={[
          { value: 'SEND', label: 'Send an item' },
          { value: 'RECEIVE', label: 'Receive an item' },
        ]}
        value={value}
        disabled={disabled}
        onChange={setValue}
      />
      <Txt as="small" muted>
        {value === 'SEND'
          ? 'Choose the sender’s pickup and the recipient’s destination.'
          : 'Choose where the sender has the parcel, then where you want to receive it.'}
      </Txt>
    </PlanCard>
  );
}
