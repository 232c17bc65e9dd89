import type { AccountSection, LegalSection } from '../../core/accountSections';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

type Props = { page: LegalSection; onNavigate: (section: AccountSection) => void; onHelp: () => void };

export const DriverLegalContent = ({ onHelp }: Props) => (
  <Empty
    icon="document"
    title="Legal document"
    text="This document can’t be shown here yet. Support can send it to you."
  >
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
