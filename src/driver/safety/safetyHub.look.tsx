import type { ReactNode } from 'react';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { blankContact } from './contactRules';
import { DezoRuvovPage } from './DezoRuvovPage';
import { SafetyAboutPage } from './SafetyAboutPage';
import { SafetyContactsView } from './SafetyContacts';
import { SafetyDashboard } from './SafetyDashboard';
import { noEntries, SafetyPinsView } from './SafetyPinsView';
import { SafetyTipsPage } from './SafetyTipsPage';
import type { SafetyConfiguration } from './safetyConfiguration';
import type { SafetyContact } from './safetyContacts';

const ignore = () => undefined;
const configuration: SafetyConfiguration = {
  ok: true,
  contract: 'VURO_DRIVER_SAFETY_PHASE5_V1',
  trusted_contacts_count: 2,
  emergency_contacts_count: 1,
  pins: {
    normal: { configured: true, updated_at: '2027-01-01T10:00:00Z' },
    duress: { configured: false },
    policy: { configured: true, min_digits: 4, max_digits: 6 },
  },
  dezoruvov: { status: 'DISABLED' },
};
const setting = { ok: true, contract: 'VURO_DRIVER_DEZORUVOV_PHASE6_V1', enabled: true } as const;

const at = (content: ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>{content}</Page>
  </ToneProvider>
);

const dashboard = {
  configuration,
  configurationError: '',
  loading: false,
  setting,
  error: '',
  notice: '',
  onRetry: ignore,
  onNavigate: ignore,
};

const thabo: SafetyContact = {
  id: '1',
  name: 'Thabo Mokoena-van der Merwe',
  entry: {
    first_name: 'Thabo',
    last_name: 'Mokoena-van der Merwe',
    relationship: 'Sibling',
    phone: '+27821234567',
    alt_phone: '+27111234567',
    email: 'thabo.mokoena@example.com',
    priority: 'PRIMARY',
    permission: true,
  },
};
const lerato: SafetyContact = {
  id: '2',
  name: 'Lerato Dlamini',
  entry: { ...blankContact, relationship: 'Friend', phone: '+27831234567' },
};
const contacts = {
  kind: 'emergency' as const,
  list: {
    contacts: [thabo, lerato],
    error: '',
    loading: false,
    unread: false,
    refresh: async () => undefined,
    doubt: ignore,
  },
  mode: 'list' as const,
  contact: thabo,
  others: [lerato],
  draft: thabo.entry,
  errors: {},
  sheet: null,
  settled: '',
  replacement: null,
  needsReplacement: true,
  busy: false,
  error: '',
  unconfirmed: false,
  sending: false,
  notice: '',
  onBack: ignore,
  change: ignore,
  turnTo: ignore,
  openSheet: ignore,
  chooseReplacement: ignore,
  look: async () => undefined,
  save: ignore,
  rank: ignore,
  remove: ignore,
};
const interrupted = 'Connection interrupted. Refresh to check what was saved before trying again.';

const pins = {
  configuration,
  configurationError: '',
  checkin: null,
  checkinError: '',
  entries: { ...noEntries, normal: '1234', normalAgain: '1235' },
  problem: 'PIN confirmation entries do not match.',
  busy: false,
  error: '',
  notice: 'Safety PINs updated.',
  onEntry: ignore,
  onSave: ignore,
  onCheckin: ignore,
  onBack: ignore,
};
const dezoRuvov = {
  setting,
  reading: false,
  error: '',
  busy: false,
  notice: '',
  unconfirmed: false,
  save: ignore,
  refresh: ignore,
  onNavigate: ignore,
};

export default {
  dashboard: at(<SafetyDashboard {...dashboard} />),
  'dashboard unavailable': at(
    <SafetyDashboard {...dashboard} configuration={null} setting={null} configurationError={interrupted} />,
  ),
  contacts: at(<SafetyContactsView {...contacts} notice="Contact saved." />),
  'no contacts': at(
    <SafetyContactsView {...contacts} kind="trusted" list={{ ...contacts.list, contacts: [] }} />,
  ),
  contact: at(<SafetyContactsView {...contacts} mode="view" />),
  'new contact': at(
    <SafetyContactsView
      {...contacts}
      mode="add"
      draft={blankContact}
      errors={{
        first_name: 'Enter a first name (up to 80 characters).',
        relationship: 'Choose a relationship.',
      }}
    />,
  ),
  'uncertain change': at(<SafetyContactsView {...contacts} mode="edit" error={interrupted} unconfirmed />),
  options: at(<SafetyContactsView {...contacts} sheet="options" />),
  removal: at(<SafetyContactsView {...contacts} sheet="removal" error={interrupted} />),
  pins: at(<SafetyPinsView {...pins} />),
  dezoRuvov: at(<DezoRuvovPage {...dezoRuvov} />),
  'dezoRuvov unconfirmed': at(<DezoRuvovPage {...dezoRuvov} error={interrupted} unconfirmed />),
  tips: at(<SafetyTipsPage onNavigate={ignore} />),
  about: at(<SafetyAboutPage {...{ configuration, setting }} onNavigate={ignore} onHelp={ignore} />),
} satisfies Looks;
