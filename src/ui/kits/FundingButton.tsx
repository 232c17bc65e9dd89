import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { shared, tones } from '../base/tokens';

const look: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  dim: [1, 0.65],
  flags: {
    secondary: outlined(tones.menu.line),
    danger: { ...outlined(tones.menu.line), ink: shared.danger },
  },
  // People read what comes next, also while it waits.
  off: { fill: shared.disabledFill, ink: tones.menu.muted, border: undefined },
};

/** The button of the wallet and of the pages that the rider's side menu opens. */
export const FundingButton = (props: ButtonProps<'secondary' | 'danger'>) => (
  <KitButton {...props} look={look} />
);
