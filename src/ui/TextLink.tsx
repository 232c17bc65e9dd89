import { useLocked } from './base/Locked';
import { Press, type PressProps } from './base/Press';
import { Txt, useTone } from './base/Txt';
import { shared, space, type TypeName } from './base/tokens';
import { Icon, type IconName } from './Icon';

type Props = Pick<PressProps, 'onPress' | 'disabled' | 'final' | 'hint' | 'role' | 'testID'> & {
  title: string;
  /** Names it where its text alone doesn't. */
  label?: string;
  icon?: IconName;
  as?: TypeName;
  color?: string;
};

/** A button that is only its text. */
export function TextLink({ title, label = title, icon, as = 'body', color, ...press }: Props) {
  const { accent } = useTone();
  const off = useLocked() || press.disabled;
  const ink = off ? shared.off.ink : (color ?? accent);
  return (
    <Press
      {...press}
      label={label}
      dim={[1, 0.75]}
      style={{ flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: space.xs }}
    >
      {icon ? <Icon name={icon} size={18} color={ink} /> : null}
      <Txt as={as} center color={ink} style={{ flexShrink: 1, minWidth: 0, fontWeight: '600' }}>
        {title}
      </Txt>
    </Press>
  );
}
