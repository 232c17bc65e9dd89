import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const BackgroundScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Background Check" onBack={onBack} />
);
