import type { ApiClient } from '../core/apiClient';
import type { MeProfile } from '../core/meProfile';
import { Layer } from '../ui/layers/Layer';
import { ListRow } from '../ui/layoutKit';

export const DRIVER_MENU_ITEMS = [
  { id: 'portal', label: 'Driver Portal' },
  { id: 'profile', label: 'Personal Profile' },
  { id: 'membership', label: 'Membership & Payments' },
  { id: 'vehicles', label: 'Vehicle/s' },
  { id: 'safety', label: 'Safety' },
  { id: 'notifications', label: 'Notifications' },
  { id: 'permissions', label: 'Permissions' },
  { id: 'support', label: 'Support' },
  { id: 'settings', label: 'Settings' },
  { id: 'about', label: 'About Vuro' },
] as const;
export type DriverMenuItem = (typeof DRIVER_MENU_ITEMS)[number]['id'];

type Props = {
  api: ApiClient;
  visible: boolean;
  profile: MeProfile | null;
  unread: number;
  onClose: () => void;
  onNavigate: (id: DriverMenuItem) => void;
  onLogOut?: () => void;
};
export const DriverHamburgerMenu = ({ visible, onClose, onNavigate, onLogOut }: Props) => (
  <Layer level="menu" open={visible} label="Driver menu" onClose={onClose}>
    {DRIVER_MENU_ITEMS.map(({ id, label }) => (
      <ListRow
        key={id}
        title={label}
        onPress={() => {
          onClose();
          onNavigate(id);
        }}
      />
    ))}
    <ListRow
      title="Log Out"
      onPress={() => {
        onClose();
        onLogOut?.();
      }}
    />
  </Layer>
);
