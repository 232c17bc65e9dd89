import { type ButtonLook, type ButtonProps, KitButton } from './base/KitButton';
import { shared, tones } from './base/tokens';

const look: ButtonLook<'secondary'> = {
  radius: 14,
  dim: [1, 0.65],
  plain: { fill: tones.menu.accent, ink: shared.white },
  flags: { secondary: { fill: shared.white, ink: tones.menu.accent, border: tones.menu.line } },
  off: { fill: shared.disabledFill, ink: shared.white, border: undefined },
};

/** The button of the wallet and of the pages that the rider's side menu opens. */
export const FundingButton = (props: ButtonProps<'secondary'>) => <KitButton {...props} look={look} />;
