import { ScreenShell } from './ScreenShell';
import type { DocumentStepProps } from './stepProps';

type Props = DocumentStepProps & { type: string; title: string; subtitle: string; optional?: boolean };

export const SimpleVehicleDocumentScreen = ({ title, subtitle, onBack }: Props) => (
  <ScreenShell title={title} subtitle={subtitle} onBack={onBack} />
);
