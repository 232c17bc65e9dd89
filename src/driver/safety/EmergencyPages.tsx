import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { callHelp } from '../../platform/links';
import { useBack } from '../../ui/layers/useBack';
import type { DriverCases } from '../support/driverCases';
import { EmergencyContacts } from './EmergencyContacts';
import { EmergencyMain } from './EmergencyMain';
import { EmergencyPage } from './EmergencyPage';
import { EmergencySupport, unsentText } from './EmergencySupport';
import type { PanicAlert } from './panicAlert';
import { useHelpContacts } from './useHelpContacts';
import type { Whereabouts } from './whereabouts';

/** The contacts' page begins with what to do there. */
export const titles = {
  main: 'Choose how to get help',
  contacts: undefined,
  support: 'Contact Vuro Safety Support',
};

const noMessages =
  'You are signed out, so the app can’t send messages. For immediate danger, call emergency services.';

type Props = {
  api: ApiClient;
  userId: string;
  ride: string | null | undefined;
  signedOut: boolean | undefined;
  place: Whereabouts;
  panic: PanicAlert;
  desk: DriverCases;
  onClose: () => void;
  onAddContact: () => void;
};

/** One visit to the emergency screen. */
export function EmergencyPages({
  api,
  signedOut,
  place,
  panic,
  desk,
  onClose,
  onAddContact,
  ...whose
}: Props) {
  const alert = useSyncExternalStore(panic.subscribe, panic.get);
  const [page, setPage] = useState<'main' | 'contacts' | 'support'>('main');
  const [message, setMessage] = useState('');
  const contacts = useHelpContacts({ api, ...whose, place, onMessage: setMessage });
  const unsent = useSyncExternalStore(desk.subscribe, () => unsentText(desk.get()));

  useLayoutEffect(() => {
    void panic.open();
    desk.help.begin();
    return () => {
      panic.close();
      desk.help.end();
    };
  }, [panic, desk]);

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
      message={message || alert.message || (page !== 'support' ? unsent : signedOut ? noMessages : '')}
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
            desk.enter(desk.get().draft);
          }}
        />
      ) : null}
      {page === 'contacts' ? <EmergencyContacts {...contacts} onAdd={onAddContact} /> : null}
      {page === 'support' && !signedOut ? <EmergencySupport desk={desk} /> : null}
    </EmergencyPage>
  );
}
