import type { ReactNode } from 'react';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { CommunicationView } from './CommunicationView';
import { MarketingView } from './DriverMarketing';
import { TrackingView } from './DriverTracking';
import { NotificationSettingsView } from './NotificationSettingsView';
import { PermissionsView } from './PermissionsView';
import { SettingsView } from './SettingsView';

const ignore = () => undefined;
const at = (content: ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>{content}</Page>
  </ToneProvider>
);
const record = { loading: false, busy: false, saved: null, error: '', save: ignore, retry: ignore };
const contract = { ok: true, contract: 'VURO_DRIVER_PHASE8_V1' } as const;
const channels = { email: true, push: false };
const settings = {
  preferences: { quick_access_enabled: true, trip_widget_enabled: false },
  locked: false,
  failed: false,
  overlay: { supported: false, permission: false, running: false },
  message: 'Your app experience preferences have been saved.',
  onChange: ignore,
  onOverlaySettings: ignore,
  onNavigate: ignore,
};

export default {
  settings: at(<SettingsView {...settings} />),
  'no leave to float': at(<SettingsView {...settings} overlay={{ ...settings.overlay, supported: true }} />),
  communication: at(
    <CommunicationView
      {...record}
      value={{
        ...contract,
        choices: {
          promotions_tips: channels,
          vuro_products: channels,
          travelling: channels,
          partner_offers: channels,
          suggestions: channels,
        },
      }}
      push="blocked"
      saved={{ title: 'Preferences Updated', text: 'Your communication preferences have been saved.' }}
      onPhoneSettings={ignore}
      onNavigate={ignore}
    />,
  ),
  marketing: at(
    <MarketingView
      {...record}
      value={{
        ...contract,
        email_subscribed: false,
        categories: {
          promotional_offers: true,
          membership: true,
          product_updates_news: false,
          recommendations: false,
          feedback: false,
          third_party_ads: false,
          smart_ride_suggestions: false,
        },
      }}
      onBack={ignore}
    />,
  ),
  'tracking failed': at(
    <TrackingView
      {...record}
      value={null}
      error="Preferences could not be loaded. Please try again."
      onNavigate={ignore}
    />,
  ),
  notifications: at(
    <NotificationSettingsView
      permission="Blocked"
      unread={3}
      busy={false}
      message="Notifications are not fully enabled. Review your phone settings and try again."
      onChange={ignore}
      onNavigate={ignore}
    />,
  ),
  permissions: at(
    <PermissionsView
      rows={[
        { name: 'camera', status: 'Allowed' },
        { name: 'location', status: 'Limited Access', detail: 'Approximate location · While Using the App' },
        { name: 'notifications', status: 'Blocked' },
        { name: 'bluetooth', status: 'Not Requested' },
      ]}
      checking={false}
      error=""
      onOpen={ignore}
      onNavigate={ignore}
    />,
  ),
} satisfies Looks;
