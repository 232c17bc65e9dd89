import { useState } from 'react';
import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import type { MeProfile } from '../../core/meProfile';
import { Links } from '../../ui/Links';
import { Layer } from '../../ui/layers/Layer';
import { Button } from '../../ui/riderKit';

type Props = {
  api: ApiClient;
  openToken: number;
  profile: MeProfile | null;
  onVisibilityChange: (visible: boolean) => void;
  onAccount: (section: AccountSection) => void;
  onLogOut: () => void;
};

export function RiderMenu({ openToken, onVisibilityChange, onAccount, onLogOut }: Props) {
  const [handled, setHandled] = useState(0);
  const open = openToken !== 0 && openToken !== handled;
  const close = () => {
    setHandled(openToken);
    onVisibilityChange(false);
  };
  return (
    <Layer level="menu" open={open} label="Menu" onClose={close}>
      <Links
        links={[
          ['overview', 'View profile', 'user'],
          ['settings', 'Settings', 'settings'],
          ['help', 'Help & support', 'help'],
        ]}
        onOpen={(section) => {
          close();
          onAccount(section);
        }}
      />
      <Button
        title="Log out"
        secondary
        onPress={() => {
          close();
          onLogOut();
        }}
      />
      <Button title="Close menu" secondary onPress={close} />
    </Layer>
  );
}
