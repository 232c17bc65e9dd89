import type { AccountSection, LegalSection } from '../../core/accountSections';
import { DriverAction } from '../../ui/kits/driverKit';
import { type LegalDocument, LegalText } from '../../ui/LegalText';
import { accessibility } from './legal/accessibility';
import { acknowledgements } from './legal/acknowledgements';
import { privacy } from './legal/privacy';
import { terms } from './legal/terms';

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
    <DriverAction title="Contact Vuro Support" secondary onPress={onHelp} />
    <DriverAction title="Back to Settings" onPress={() => onNavigate('settings')} />
  </>
);
