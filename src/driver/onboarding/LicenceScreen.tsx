import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const LicenceScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Driver’s Licence" onBack={onBack} />
);
