import type { IconName } from '../../ui/Icon';

export const settingsTitles = {
  hub: 'Settings',
  communication: 'Communication',
  marketing: 'Marketing preferences',
  tracking: 'Tracking preferences',
  password: 'Change password',
  device: 'Device security',
  accessibility: 'Accessibility Commitment',
  terms: 'Terms and Conditions',
  acknowledgements: 'Acknowledgements',
  privacy: 'Privacy Notice',
} as const;
export type RiderSettingsPage = keyof typeof settingsTitles;
/** A page that the hub leads to. */
export type SettingsSubpage = Exclude<RiderSettingsPage, 'hub'>;

/** "Permissions" is a page of the account's own, since the home's bell leads there as well. */
export type SettingsPlace = SettingsSubpage | 'permissions';

type Row = { title: string; icon: IconName; page: SettingsPlace };

export const settingsGroups: readonly { title: string; rows: readonly Row[] }[] = [
  {
    title: 'Communication & Marketing',
    rows: [
      { title: 'Communication preferences', icon: 'message', page: 'communication' },
      { title: 'Marketing preferences', icon: 'bell', page: 'marketing' },
    ],
  },
  {
    title: 'Privacy & Tracking',
    rows: [
      { title: 'Tracking preferences', icon: 'pin', page: 'tracking' },
      { title: 'Notifications & permissions', icon: 'bell', page: 'permissions' },
    ],
  },
  {
    title: 'Sign In & Security',
    rows: [
      { title: 'Change password', icon: 'lock', page: 'password' },
      { title: 'Device security', icon: 'phoneDevice', page: 'device' },
    ],
  },
  {
    title: 'Legal & Compliance',
    rows: [
      { title: 'Accessibility Commitment', icon: 'accessibility', page: 'accessibility' },
      { title: 'Terms and Conditions', icon: 'document', page: 'terms' },
      { title: 'Acknowledgements', icon: 'shield', page: 'acknowledgements' },
      { title: 'Privacy Notice', icon: 'document', page: 'privacy' },
    ],
  },
];
