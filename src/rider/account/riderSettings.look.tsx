/*
 * Fixed pictures of the settings hub and of the pages for messages and tracking: ready, loading,
 * failed, saved and unconfirmed. Shared props come first in each entry and the state's own after
 * them, so the later ones win.
 */
import type { Looks } from '../../ui/look/Stage';
import { communicationCategories, marketingCategories } from './messagePreferences';
import { RiderPreferencesBody } from './RiderPreferencesBody';
import { RiderSettingsHub } from './RiderSettingsHub';
import { RiderTrackingView } from './RiderTracking';

const press = () => undefined;
/**
 * Every second choice is on, so both positions of the switches can be seen: index 2,
 * `promotional_offers_email`, is on and index 3, `membership_email`, is off. Index 0,
 * `email_subscribed`, stays off; the marketing picture turns it on itself.
 */
const values = Object.fromEntries(
  [
    'email_subscribed',
    'travelling_email',
    ...marketingCategories.map(({ key }) => key),
    ...communicationCategories.map(({ push }) => push),
  ].map((key, index) => [key, index > 0 && index % 2 === 0]),
) as NonNullable<Parameters<typeof RiderPreferencesBody>[0]['values']>;
const calm = { state: 'idle', message: '' } as const;
/**
 * A page that has loaded, with no news and its switches free.
 */
const open = {
  choose: press,
  retry: press,
  onBack: press,
  load: 'ready',
  news: calm,
  locked: false,
} as const;
/**
 * Only the communication page takes these props about the phone's permission; the marketing
 * pictures do without them.
 */
const phone = {
  page: 'communication',
  permission: 'blocked',
  permissionError: '',
  onMarketing: press,
  onOpenSettings: press,
  onPermissionRetry: press,
} as const;
const tracking = { ...open, onPrivacy: press, values: { analytical: true, targeting: false } };
/**
 * Goes with `locked`, as no other choice can be made until this one is settled.
 */
const unsure = {
  state: 'error',
  message: 'This choice is unconfirmed. Retry to check what was saved.',
} as const;

export default {
  hub: <RiderSettingsHub onOpen={press} onBack={press} />,
  communication: <RiderPreferencesBody {...open} {...phone} values={values} />,
  'communication not loaded': (
    <RiderPreferencesBody {...open} {...phone} values={null} load="error" locked permission="error" />
  ),
  marketing: (
    <RiderPreferencesBody
      {...open}
      page="marketing"
      values={{ ...values, email_subscribed: true }}
      news={{ state: 'saved', message: 'Changes saved' }}
    />
  ),
  'marketing loading': (
    <RiderPreferencesBody {...open} page="marketing" values={null} load="loading" locked />
  ),
  tracking: <RiderTrackingView {...tracking} />,
  'tracking unconfirmed': <RiderTrackingView {...tracking} news={unsure} locked />,
} satisfies Looks;
