import { Field } from '../base/Field';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { VURO_MUTED } from './driverKit';

type Props = { label: string; value: string; onChange: (text: string) => void };

/** Narrows a list with each letter. */
export const DriverSearch = ({ label, value, onChange }: Props) => (
  <Field
    label={label}
    placeholder={label}
    value={value}
    onChangeText={onChange}
    autoCorrect={false}
    enterKeyHint="search"
    before={<Icon name="search" color={VURO_MUTED} />}
    after={
      value ? <IconButton label="Clear search" icon="close" size={18} onPress={() => onChange('')} /> : null
    }
  />
);
