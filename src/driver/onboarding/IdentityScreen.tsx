import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const IdentityScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Identity Document / Passport" onBack={onBack} />
);
