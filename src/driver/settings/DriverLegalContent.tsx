import { useState } from 'react';
import type { AccountSection, LegalSection } from '../../core/records/accountSections';
import { DriverAction } from '../../ui/kits/driverKit';
import { type LegalDocument, LegalText } from '../../ui/LegalText';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { Awaited, onDemand } from '../../ui/onDemand';
import { accessibility } from './legal/accessibility';
import { acknowledgements } from './legal/acknowledgements';
import { privacy } from './legal/privacy';
import { terms } from './legal/terms';

const SoftwarePage = onDemand(async () => (await import('../../ui/licences/SoftwarePage')).SoftwarePage);

type Props = { page: LegalSection; onNavigate: (section: AccountSection) => void; onHelp: () => void };

const driverLegalDocuments: Record<LegalSection, LegalDocument> = {
  'legal-accessibility': accessibility,
  'legal-terms': terms,
  'legal-acknowledgements': acknowledgements,
  'legal-privacy': privacy,
};

export const DriverLegalContent = ({ page, onNavigate, onHelp }: Props) => (
  <>
    <LegalText
      key={page}
      document={driverLegalDocuments[page]}
      prepared="Prepared 12 November 2026"
      contents={page === 'legal-terms' || page === 'legal-privacy'}
    />
    {page === 'legal-acknowledgements' ? <Licences /> : null}
    <DriverAction title="Contact Vuro Support" secondary onPress={onHelp} />
    <DriverAction secondary title="Back to Settings" onPress={() => onNavigate('settings')} />
  </>
);

function Licences() {
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <DriverAction title="Open-source licences" secondary onPress={() => setOpen(true)} />
      <Layer open={open} label="Open-source licences" onClose={close}>
        <Awaited fallback={<Loading />}>
          <SoftwarePage title="Open-source licences" backLabel="Back to Acknowledgements" onBack={close} />
        </Awaited>
      </Layer>
    </>
  );
}
