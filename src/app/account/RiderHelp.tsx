import { useState } from 'react';
import { usePolling } from '../../core/usePolling';
import { RiderTripHelp } from '../../rider/support/RiderTripHelp';
import { Button } from '../../ui/kits/riderKit';
import { ridesReader } from '../riderShell/riderRides';
import type { AccountProps } from './AccountScreen';
import { HelpCard } from './HelpCard';

/** What help there is, and the way to the help centre, which the menu opens too. */
export function RiderHelp({ api, onSection, onTab }: Pick<AccountProps, 'api' | 'onSection' | 'onTab'>) {
  const [open, setOpen] = useState(false);
  const [readRides] = useState(() => ridesReader(api));
  const rides = usePolling(readRides, api.session?.user.id ?? '', 60_000);
  const { active, recent } = rides.data ?? {};
  return (
    <>
      <HelpCard role="rider" />
      <Button title="Open Help centre" onPress={() => setOpen(true)} />
      <RiderTripHelp
        api={api}
        visible={open}
        jobs={[...(active?.jobs ?? []), ...(recent?.jobs ?? [])]}
        onClose={() => setOpen(false)}
        onSafety={() => onSection('safety')}
        onSeeAll={() => {
          setOpen(false);
          onTab('history');
        }}
      />
    </>
  );
}
