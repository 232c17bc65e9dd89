import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const InspectionScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Vehicle Safety / Roadworthy" onBack={onBack} />
);
