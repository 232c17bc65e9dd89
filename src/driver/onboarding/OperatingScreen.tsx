import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const OperatingScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Operating Licence or Receipt" onBack={onBack} />
);
