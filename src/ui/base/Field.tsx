import { type ReactNode, type Ref, useId, useState } from 'react';
import { Platform, TextInput, type TextInputInstance, type TextInputProps, View } from 'react-native';
import { FocusBox } from './FocusBox';
import { useLocked } from './Locked';
import { noRing } from './noRing';
import { Txt, useTone } from './Txt';
import { radius, shared, space } from './tokens';

export type FieldProps = TextInputProps & {
  label: string;
  error?: string;
  helper?: string;
  /** Marked for those who see it; what else may be left out says so in its label. */
  required?: boolean;
  before?: ReactNode;
  after?: ReactNode;
  /** For errors, where a kit has its own red. */
  red?: string;
  ref?: Ref<TextInputInstance>;
};
export function Field({
  label,
  error,
  helper,
  required,
  before,
  after,
  red = shared.bad.ink,
  style,
  editable = true,
  ...input
}: FieldProps) {
  const tone = useTone();
  const open = !useLocked() && editable;
  const id = useId();
  const [focused, setFocused] = useState(false);
  return (
    <FocusBox error={error} onFocused={setFocused} style={{ gap: 6 }}>
      <FieldLabel label={label} required={required} />
      <View
        style={{
          minHeight: 50,
          flexDirection: 'row',
          alignItems: 'center',
          gap: space.s,
          backgroundColor: open ? shared.white : shared.page,
          borderRadius: radius.m,
          borderWidth: 1,
          borderColor: error ? red : focused ? tone.accent : shared.edge,
          // The ring lies outside, so that the text doesn't move when the field takes the focus.
          boxShadow: focused ? `0 0 0 1px ${error ? red : tone.accent}` : undefined,
          paddingHorizontal: 14,
        }}
      >
        {before}
        <TextInput
          aria-label={label}
          accessibilityHint={error || helper}
          placeholderTextColor={tone.muted}
          {...(Platform.OS === 'web' && {
            'aria-describedby': error || helper ? id : undefined,
            'aria-invalid': Boolean(error),
          })}
          {...input}
          editable={open}
          style={[{ flex: 1, minWidth: 0, minHeight: 48, fontSize: 16, color: tone.ink }, noRing, style]}
        />
        {after}
      </View>
      <FieldTexts id={id} helper={helper} error={error} red={red} />
    </FocusBox>
  );
}

export const FieldLabel = ({ label, required }: Pick<FieldProps, 'label' | 'required'>) => (
  <Txt as="caption">
    {label}
    {required ? (
      <Txt as="caption" color={shared.bad.ink}>
        {' *'}
      </Txt>
    ) : null}
  </Txt>
);

/** What stands under a field. Its place is there before an error is, so that a screen reader hears it come. */
export const FieldTexts = ({
  id,
  helper,
  error,
  red = shared.bad.ink,
}: Pick<FieldProps, 'id' | 'helper' | 'error' | 'red'>) => (
  <View id={id} aria-live="polite" style={{ gap: 6, marginTop: helper || error ? 0 : -6 }}>
    {helper ? (
      <Txt as="small" muted>
        {helper}
      </Txt>
    ) : null}
    {error ? (
      <Txt as="small" alert={Platform.OS === 'ios'} color={red}>
        {error}
      </Txt>
    ) : null}
  </View>
);
