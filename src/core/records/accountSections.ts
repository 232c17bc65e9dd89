/** The pages of the account tab. Screens of every feature ask for them by these ids. */
export type AccountSection = 'overview' | 'places' | 'payments' | 'verification' | DriverSection;

/** Those that drivers have; a rider may have a page of the same name. */
export type DriverSection =
  | 'profile'
  | 'safety'
  | 'help'
  | 'settings'
  | 'about'
  | 'permissions'
  | 'notifications'
  | 'notification-settings'
  | 'membership'
  | 'vehicles'
  | PortalSection
  | `settings-${'communication' | 'marketing' | 'tracking' | 'password' | 'device'}`
  | LegalSection;

export type PortalSection =
  'portal' | `portal-${'account' | 'documents' | 'compliance' | 'guides' | 'vehicles'}`;

export type LegalSection = `legal-${'accessibility' | 'terms' | 'acknowledgements' | 'privacy'}`;

const driverTitles: Record<DriverSection, string> & { [section in AccountSection]?: string } = {
  profile: 'Personal Profile',
  safety: 'Safety',
  help: 'Account',
  settings: 'Settings',
  about: 'About Vuro',
  permissions: 'Permissions',
  notifications: 'Notifications',
  'notification-settings': 'Notification Settings',
  membership: 'Membership & Payments',
  vehicles: 'Vehicle/s',
  portal: 'Driver Portal',
  'portal-account': 'Account',
  'portal-documents': 'My Documents',
  'portal-compliance': 'Compliance & Onboarding',
  'portal-guides': 'Guides & FAQ',
  'portal-vehicles': 'Vehicle/s',
  'settings-communication': 'Communication Preferences',
  'settings-marketing': 'Marketing Preferences',
  'settings-tracking': 'Tracking Preferences',
  'settings-password': 'Change Password',
  'settings-device': 'Device Security',
  'legal-accessibility': 'Accessibility Commitment',
  'legal-terms': 'Terms and Conditions',
  'legal-acknowledgements': 'Acknowledgements',
  'legal-privacy': 'Privacy Notice',
};

export const driverSectionTitle = (section: AccountSection): string => driverTitles[section] ?? 'Account';
