import type { AccountSection, LegalSection } from '../../core/accountSections';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

type Props = { page: LegalSection; onNavigate: (section: AccountSection) => void; onHelp: () => void };

export const DriverLegalContent = ({ onHelp }: Props) => (
  <Empty icon="document" title="Not here yet" text="Support can send you this document in the meantime.">
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
