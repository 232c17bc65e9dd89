import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { shared, tones } from '../base/tokens';

const look: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  flags: {
    secondary: outlined(tones.menu.line),
    danger: { ...outlined(tones.menu.line), ink: shared.danger },
  },
};

/** The button of the wallet and of the pages that the rider's side menu opens. */
export const FundingButton = (props: ButtonProps<'secondary' | 'danger'>) => (
  <KitButton {...props} look={look} />
);
