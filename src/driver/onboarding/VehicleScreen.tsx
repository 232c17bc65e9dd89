import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

export const VehicleScreen = ({ onBack }: DocumentStepProps) => (
  <ScreenShell title="Vehicle Specifications" onBack={onBack} />
);
