import type { ReactNode } from 'react';
import { Platform, TextInput, type TextInputProps, View } from 'react-native';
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
  return (
    <View style={{ gap: 6 }}>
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
          borderColor: error ? shared.bad.ink : shared.edge,
          paddingHorizontal: 14,
        }}
      >
        {before}
        <TextInput
          aria-label={label}
          accessibilityHint={error || helper}
          placeholderTextColor={tone.muted}
          {...input}
          style={[
            { flex: 1, minHeight: 48, fontSize: 16, color: tone.ink },
            Platform.OS === 'web' ? { outlineWidth: 0 } : null,
            style,
          ]}
        />
        {after}
      </View>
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
  );
}
