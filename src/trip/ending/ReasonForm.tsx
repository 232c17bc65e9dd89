import { StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Radio } from '../../ui/Check';
import type { TerminationView } from './useTermination';

type Props = Pick<TerminationView, 'reasons' | 'reason' | 'note' | 'blocked' | 'onReason' | 'onNote'> & {
  /** What a screen reader calls the details, in place of their label. */
  spoken?: string;
};

/** Why a ride is cancelled or ended early. */
export const ReasonForm = ({ reasons, reason, note, blocked, onReason, onNote, spoken }: Props) => (
  <View style={styles.form}>
    <View role="radiogroup" aria-label="Reason">
      {reasons.map(([code, label]) => (
        <Radio
          key={code}
          label={label}
          value={code === reason}
          disabled={blocked}
          onChange={() => onReason(code)}
        />
      ))}
    </View>
    <Field
      label={reason === 'OTHER' ? 'Reason details (required)' : 'Reason details (optional)'}
      {...(spoken && { 'aria-label': spoken })}
      placeholder="Add details"
      value={note}
      onChangeText={onNote}
      editable={!blocked}
      multiline
      maxLength={500}
      style={styles.note}
    />
  </View>
);

const styles = StyleSheet.create({
  form: { gap: 12 },
  note: { minHeight: 80, paddingVertical: 12, textAlignVertical: 'top' },
});
