import React from 'react';
import { View } from 'react-native';
import type { AccountSection } from '../../core/records/accountSections';
import type { MeProfile } from '../../core/records/meProfile';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { ratingText } from '../../ui/formats/rating';
import { Icon, type IconName } from '../../ui/Icon';
import { Avatar, Group, ListRow, SectionLabel } from '../../ui/page/layout';
import type { Tab } from '../../ui/page/TabBar';
import type { AccountProps } from './AccountScreen';

type Entry = { title: string; subtitle: string; icon: IconName; section?: AccountSection; tab?: Tab };

export function Overview({
  role,
  profile: me,
  onSection,
  onTab,
  signOut,
}: Pick<AccountProps, 'role' | 'onSection' | 'onTab' | 'signOut'> & { profile: MeProfile | undefined }) {
  const { display_name, first_name, last_name } = me?.profile ?? {};
  const fullName = [first_name, last_name].filter(Boolean).join(' ');
  return (
    <>
      <Press label="Personal profile" onPress={() => onSection('profile')}>
        <Group>
          <Box style={{ flexDirection: 'row', alignItems: 'center' }}>
            <Avatar name={display_name || first_name || ''} />
            <View style={{ flex: 1 }}>
              <Txt as="heading">{display_name || fullName || 'Your account'}</Txt>
              <Txt as="small" muted>
                {reputation(me)}
              </Txt>
            </View>
            <Icon name="chevron" size={18} color={tones.rider.muted} />
          </Box>
        </Group>
      </Press>
      <Press
        label={role === 'driver' ? 'Driver Portal & vehicles' : 'Rider Portal'}
        onPress={() => onSection('portal')}
      >
        <Group>
          <Box gap={4}>
            <Txt as="heading">{role === 'driver' ? 'Driver Portal' : 'Rider Portal'}</Txt>
            <Txt muted>
              {role === 'driver'
                ? 'Your profile, vehicle and compliance information'
                : 'Your account and verification information'}
            </Txt>
            <Txt as="value" color={tones.rider.accent}>
              Open portal →
            </Txt>
          </Box>
        </Group>
      </Press>
      {entries[role].map(({ caption, rows }) => (
        <React.Fragment key={rows[0]?.title}>
          {caption ? <SectionLabel>{caption}</SectionLabel> : null}
          <Group>
            {rows.map(({ section, tab, ...row }) => (
              <ListRow
                key={row.title}
                {...row}
                onPress={() => (tab ? onTab(tab) : section && onSection(section))}
              />
            ))}
          </Group>
        </React.Fragment>
      ))}
      {signOut}
    </>
  );
}

export function reputation(me: MeProfile | undefined): string {
  const { public_rating: rating, completed_jobs: trips } = me?.reputation ?? {};
  return `${rating == null ? 'No public rating yet' : `${ratingText(Number(rating))} rating`}${trips == null ? '' : ` · ${trips} ${Number(trips) === 1 ? 'trip' : 'trips'}`}`;
}

const profile: Entry = {
  title: 'Personal profile',
  subtitle: 'Name, contact details and verification',
  icon: 'user',
  section: 'profile',
};
const safety: Entry = {
  title: 'Safety & trusted contacts',
  subtitle: 'Contact records and safety information',
  icon: 'shield',
  section: 'safety',
};
const trips = { subtitle: 'Active, scheduled and past rides', icon: 'trips', tab: 'history' } as const;
const help: Entry[] = [
  {
    title: 'Notifications & permissions',
    subtitle: 'Ride alerts and location settings',
    icon: 'bell',
    section: 'settings',
  },
  {
    title: 'Help & support',
    subtitle: 'Trip questions and support information',
    icon: 'help',
    section: 'help',
  },
  {
    title: 'About VURO',
    subtitle: 'App version and service information',
    icon: 'info',
    section: 'about',
  },
];

type Entries = { caption?: string; rows: Entry[] }[];
const entries: { rider: Entries; driver: Entries } = {
  rider: [
    {
      caption: 'Profile & work',
      rows: [
        profile,
        {
          title: 'Saved places',
          subtitle: 'Home, Work and favourites on this phone',
          icon: 'home',
          section: 'places',
        },
        { title: 'Activity', ...trips },
        { title: 'Wallet', subtitle: 'Payment methods and fare records', icon: 'wallet', tab: 'money' },
      ],
    },
    {
      rows: [
        {
          title: 'Card payment tests',
          subtitle: 'Payfast sandbox checkout and payment recovery',
          icon: 'wallet',
          section: 'payments',
        },
      ],
    },
    { caption: 'Safety', rows: [safety] },
    { caption: 'Help & preferences', rows: help },
  ],
  driver: [
    {
      caption: 'Profile & work',
      rows: [
        profile,
        { title: 'My trips', ...trips },
        {
          title: 'Earnings',
          subtitle: 'Your wallet, settlements and fees',
          icon: 'wallet',
          tab: 'money',
        },
      ],
    },
    { caption: 'Safety', rows: [safety] },
    { caption: 'Help & preferences', rows: help },
  ],
};
