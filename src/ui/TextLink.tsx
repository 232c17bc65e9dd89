import { Press, type PressProps } from './base/Press';
import { Txt, useTone } from './base/Txt';
import type { TypeName } from './base/tokens';

type Props = Pick<PressProps, 'onPress' | 'disabled' | 'hint' | 'testID'> & {
  title: string;
  /** Names it where its text alone doesn't. */
  label?: string;
  as?: TypeName;
  color?: string;
};

/** A button that is only its text. */
export function TextLink({ title, label = title, as = 'body', color, ...press }: Props) {
  const { accent } = useTone();
  return (
    <Press {...press} label={label} style={{ flexShrink: 1, alignItems: 'center' }}>
      <Txt as={as} color={color ?? accent} style={{ fontWeight: '600' }}>
        {title}
      </Txt>
    </Press>
  );
}
