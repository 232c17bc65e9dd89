import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { callHelp } from '../../platform/links';
import { useBack } from '../../ui/layers/useBack';
import { createDriverCases } from '../support/driverCases';
import { EmergencyContacts } from './EmergencyContacts';
import { EmergencyMain } from './EmergencyMain';
import { EmergencyPage } from './EmergencyPage';
import { EmergencySupport } from './EmergencySupport';
import type { PanicAlert } from './panicAlert';
import { useHelpContacts } from './useHelpContacts';
import type { Whereabouts } from './whereabouts';

/** The contacts' page begins with what to do there. */
const titles = {
  main: 'Choose how to get help',
  contacts: undefined,
  support: 'Contact Vuro Safety Support',
};

type Props = {
  api: ApiClient;
  userId: string;
  place: Whereabouts;
  panic: PanicAlert;
  onClose: () => void;
  onAddContact: () => void;
};

/** One visit to the emergency screen. */
export function EmergencyPages({ api, userId, place, panic, onClose, onAddContact }: Props) {
  const alert = useSyncExternalStore(panic.subscribe, panic.get);
  const [page, setPage] = useState<'main' | 'contacts' | 'support'>('main');
  const [message, setMessage] = useState('');
  const contacts = useHelpContacts({ api, userId, place, onMessage: setMessage });
  const [desk] = useState(() => createDriverCases(api, { topic: 'SAFETY_CONCERN' }));

  useLayoutEffect(() => {
    void panic.open();
    return panic.close;
  }, [panic]);
  useEffect(() => desk.leave, [desk]);

  const received = alert.state === 'received';
  useEffect(() => {
    if (!received) return undefined;
    const timer = setInterval(() => void panic.follow(), 15_000);
    return () => clearInterval(timer);
  }, [received, panic]);

  const turnTo = (next: typeof page) => {
    setPage(next);
    setMessage('');
    panic.say('');
  };
  useBack(() => {
    if (page === 'main') return false;
    turnTo('main');
  });

  return (
    <EmergencyPage
      title={page === 'main' && received ? undefined : titles[page]}
      message={message || alert.message}
      onBack={onClose}
    >
      {page === 'main' ? (
        <EmergencyMain
          {...alert}
          onTap={panic.tap}
          onRetry={panic.raise}
          onAnew={panic.anew}
          onMistake={() => {
            setMessage('');
            void panic.reportMistake();
          }}
          onCall={() =>
            callHelp(() =>
              setMessage('Could not open your dialler. Call emergency services directly from your phone.'),
            )
          }
          onContacts={() => {
            turnTo('contacts');
            void contacts.load();
          }}
          onSupport={() => {
            turnTo('support');
            // What was being written stays, whatever the driver did in between.
            if (desk.get().open) desk.startNew();
            void desk.list();
          }}
        />
      ) : null}
      {page === 'contacts' ? <EmergencyContacts {...contacts} onAdd={onAddContact} /> : null}
      {page === 'support' ? <EmergencySupport desk={desk} /> : null}
    </EmergencyPage>
  );
}
