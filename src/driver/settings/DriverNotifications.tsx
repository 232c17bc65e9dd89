import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';
import type { Tab } from '../../ui/TabBar';

type Props = {
  api: ApiClient;
  onNavigate: (section: AccountSection) => void;
  onTab: (tab: Tab) => void;
};

export const DriverPhase7NotificationsScreen = ({ onNavigate }: Props) => (
  <Empty icon="bell" title="Your notifications" text="Soon you’ll read them here.">
    <Button title="Notification settings" secondary onPress={() => onNavigate('notification-settings')} />
  </Empty>
);
