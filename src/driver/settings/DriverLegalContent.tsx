import { type AccountSection, driverSectionTitle, type LegalSection } from '../../core/accountSections';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

type Props = { page: LegalSection; onNavigate: (section: AccountSection) => void; onHelp: () => void };

export const DriverLegalContent = ({ page, onHelp }: Props) => (
  <Empty
    icon="document"
    title={driverSectionTitle(page)}
    text="Soon you’ll read it here. Until then, we send it to you on request."
  >
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
