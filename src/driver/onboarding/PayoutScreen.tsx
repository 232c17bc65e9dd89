import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const PayoutScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Payout & Invoicing Settings" onBack={onBack} />
);
