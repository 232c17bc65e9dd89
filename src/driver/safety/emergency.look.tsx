import type { ReactNode } from 'react';
import type { Looks } from '../../ui/look/Stage';
import { EmergencyContacts } from './EmergencyContacts';
import { EmergencyMain } from './EmergencyMain';
import { EmergencyPage } from './EmergencyPage';
import { EmergencySupportView } from './EmergencySupport';

const ignore = () => undefined;
const at = (content: ReactNode, message = '', title?: string) => (
  <EmergencyPage title={title} message={message} onBack={ignore}>
    {content}
  </EmergencyPage>
);
const main = {
  state: 'idle' as const,
  taps: 0,
  incident: null,
  earlier: false,
  signedOut: false,
  message: '',
  onTap: ignore,
  onRetry: ignore,
  onAnew: ignore,
  onMistake: ignore,
  onCall: ignore,
  onContacts: ignore,
  onSupport: ignore,
};
const incident = { id: '1', status: 'OPEN', location_shared: true, trip_shared: false };
const contacts = {
  contacts: [
    { id: '1', contact_name: 'Thabo Mokoena', phone: '+27821234567', email: 'thabo@example.com' },
    { id: '2', contact_name: 'Lerato Dlamini', phone: null, email: 'lerato@example.com' },
  ],
  loading: false,
  writing: false,
  load: ignore,
  onWrite: ignore,
  onAdd: ignore,
};
const support = {
  cases: [{ id: '1', topic: 'SAFETY_CONCERN', status: 'OPEN' }],
  open: null,
  draft: '',
  reading: false,
  opening: false,
  sending: '',
  failed: null,
  goesOn: false,
  onOpen: ignore,
  onNew: ignore,
  onDraft: ignore,
  onSend: ignore,
};

export default {
  idle: at(
    <EmergencyMain {...main} />,
    'Could not check earlier alerts. You can still call emergency services.',
    'Choose how to get help',
  ),
  'two taps': at(<EmergencyMain {...main} taps={2} />, '', 'Choose how to get help'),
  sending: at(<EmergencyMain {...main} taps={3} state="sending" />, '', 'Choose how to get help'),
  failed: at(<EmergencyMain {...main} taps={3} state="failed" />, '', 'Choose how to get help'),
  'signed out': at(
    <EmergencyMain {...main} taps={3} state="failed" signedOut />,
    '',
    'Choose how to get help',
  ),
  received: at(<EmergencyMain {...main} taps={3} state="received" incident={incident} />),
  acknowledged: at(
    <EmergencyMain
      {...main}
      state="received"
      earlier
      incident={{ ...incident, status: 'ACKNOWLEDGED', accidental_at: '2027-01-01T10:00:00Z' }}
    />,
  ),
  contacts: at(
    <EmergencyContacts {...contacts} />,
    'Your messaging app opened. This contact is alerted only if you send the message there.',
  ),
  'no contacts': at(<EmergencyContacts {...contacts} contacts={[]} />),
  'contacts unknown': at(
    <EmergencyContacts {...contacts} contacts={null} />,
    'Could not load trusted contacts. Try again.',
  ),
  support: at(<EmergencySupportView {...support} failed="list" />),
  'message not delivered': at(
    <EmergencySupportView {...support} failed="send" goesOn draft="Somebody follows my car." />,
  ),
  conversation: at(
    <EmergencySupportView
      {...support}
      open={{
        case: { id: '1', status: 'OPEN' },
        messages: [
          { id: '1', author_role: 'DRIVER', body: 'Somebody follows my car.' },
          { id: '2', author_role: 'SAFETY_AGENT', body: 'Drive to a police station. Where are you?' },
        ],
      }}
      draft="On Stanza Bopape Street"
    />,
  ),
} satisfies Looks;
