import { type ComponentProps, useState } from 'react';
import { RiderAutoRefill } from './RiderAutoRefill';
import { RiderCardManager } from './RiderCardManager';

type Refill = ComponentProps<typeof RiderAutoRefill>;
type Props = Omit<ComponentProps<typeof RiderCardManager>, 'onAutoRefill'> & {
  autoRefillPort?: Refill['port'];
  autoRefillStore?: Refill['store'];
};

/** Where riders remove cards. One that pays for refills has to stay, so the refills can be changed from here. */
export function RiderCardManagement({ autoRefillPort, autoRefillStore, ...cards }: Props) {
  const [refilling, setRefilling] = useState(false);
  return (
    <>
      <RiderCardManager
        {...cards}
        visible={cards.visible && !refilling}
        onAutoRefill={() => setRefilling(true)}
      />
      {cards.visible && refilling ? (
        <RiderAutoRefill
          visible
          owner={cards.owner}
          port={autoRefillPort}
          store={autoRefillStore}
          cardManagementPort={cards.port}
          cardManagementStore={cards.store}
          onConfirmed={() => undefined}
          onClose={() => setRefilling(false)}
        />
      ) : null}
    </>
  );
}
