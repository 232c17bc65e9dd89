import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { shared } from '../base/tokens';

const look: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  flags: {
    secondary: outlined(shared.edge),
    danger: { ...outlined(shared.danger), ink: shared.danger },
  },
};

/** The button of the wallet and of the pages that the rider's side menu opens. */
export const FundingButton = (props: ButtonProps<'secondary' | 'danger'>) => (
  <KitButton {...props} look={look} />
);
