import { type ReactNode, useId, useState } from 'react';
import { Platform, TextInput, type TextInputProps, View } from 'react-native';
import { FocusBox } from './FocusBox';
import { noRing } from './noRing';
import { Txt, useTone } from './Txt';
import { radius, shared, space } from './tokens';

export type FieldProps = TextInputProps & {
  label: string;
  error?: string;
  helper?: string;
  before?: ReactNode;
  after?: ReactNode;
};
export function Field({ label, error, helper, before, after, style, ...input }: FieldProps) {
  const tone = useTone();
  const id = useId();
  const [focused, setFocused] = useState(false);
  return (
    <FocusBox error={error} onFocused={setFocused} style={{ gap: 6 }}>
      <Txt as="caption">{label}</Txt>
      <View
        style={{
          minHeight: 50,
          flexDirection: 'row',
          alignItems: 'center',
          gap: space.s,
          backgroundColor: shared.white,
          borderRadius: radius.m,
          borderWidth: 1,
          borderColor: error ? shared.bad.ink : focused ? tone.accent : shared.edge,
          // The ring lies outside, so that the text doesn't move when the field takes the focus.
          boxShadow: focused ? `0 0 0 1px ${error ? shared.bad.ink : tone.accent}` : undefined,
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
          style={[{ flex: 1, minWidth: 0, minHeight: 48, fontSize: 16, color: tone.ink }, noRing, style]}
        />
        {after}
      </View>
      <View id={id} style={{ gap: 6 }}>
        {helper ? (
          <Txt as="small" muted>
            {helper}
          </Txt>
        ) : null}
        {error ? (
          <Txt as="small" live color={shared.bad.ink}>
            {error}
          </Txt>
        ) : null}
      </View>
    </FocusBox>
  );
}
