import type { AccountSection } from '../../core/records/accountSections';
import type { IconName } from '../../ui/Icon';

type Link = { label: string; detail: string; icon: IconName; section: AccountSection };

export const DRIVER_SETTINGS_GROUPS: readonly { title: string; links: readonly Link[] }[] = [
  {
    title: 'Communication & Marketing',
    links: [
      {
        label: 'Communication Preferences',
        detail: 'Choose which optional messages reach you by email or push.',
        icon: 'message',
        section: 'settings-communication',
      },
      {
        label: 'Marketing Preferences',
        detail: 'Manage optional marketing emails and promotional messages.',
        icon: 'megaphone',
        section: 'settings-marketing',
      },
    ],
  },
  {
    title: 'Privacy & Tracking',
    links: [
      {
        label: 'Tracking Preferences',
        detail: 'Manage optional analytics and targeting tracking.',
        icon: 'shield',
        section: 'settings-tracking',
      },
    ],
  },
  {
    title: 'Sign In & Security',
    links: [
      {
        label: 'Change Password',
        detail: 'Update your Vuro account password.',
        icon: 'lock',
        section: 'settings-password',
      },
      {
        label: 'Device Security',
        detail: 'Review your phone’s connection to your account.',
        icon: 'phoneDevice',
        section: 'settings-device',
      },
    ],
  },
  {
    title: 'Legal & Compliance',
    links: [
      {
        label: 'Accessibility Commitment',
        detail: 'Accessible and inclusive app experiences.',
        icon: 'accessibility',
        section: 'legal-accessibility',
      },
      {
        label: 'Terms and Conditions',
        detail: 'Terms governing your use of Vuro.',
        icon: 'document',
        section: 'legal-terms',
      },
      {
        label: 'Acknowledgements',
        detail: 'App credits and acknowledgements.',
        icon: 'info',
        section: 'legal-acknowledgements',
      },
      {
        label: 'Privacy Notice',
        detail: 'How personal information is processed and protected.',
        icon: 'shield',
        section: 'legal-privacy',
      },
    ],
  },
];
