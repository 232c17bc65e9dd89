import { Empty } from '../../../ui/Empty';
import { Button } from '../../../ui/kits/riderKit';

export const DriverGuidesCentre = ({ onHelp }: { onHelp: () => void }) => (
  <Empty icon="document" title="Guides for drivers" text="Soon you’ll find answers to common questions here.">
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
