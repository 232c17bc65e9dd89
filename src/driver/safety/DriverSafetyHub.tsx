import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useNote } from '../../core/outcomes';
import { driverSectionTitle } from '../../core/records/accountSections';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { readCheckin } from './checkin';
import { validDezoRuvovPreference } from './dezoRuvov';
import { HubCheckin } from './HubCheckin';
import { HubPage } from './hubKit';
import { SafetyContacts } from './SafetyContacts';
import { type HubPageName, SafetyDashboard } from './SafetyDashboard';
import { DriverSafetyPhase6, type InformationPage } from './SafetyInformation';
import { SafetyPins } from './SafetyPins';
import { readConfiguration } from './safetyConfiguration';
import { useContactList } from './useContactList';
import { preferencePath } from './useDezoRuvov';

const title = driverSectionTitle('safety');
const informationTitles: Record<InformationPage, string> = {
  dezoruvov: 'DezoRuvov',
  tips: 'Safety Tips',
  about: 'Safety at Vuro',
  privacy: 'Privacy Notice',
};

type Props = { api: ApiClient; onHelp: () => void };

/** Everything that a driver sets up to be safe. */
export function DriverSafetyPhase5({ api, onHelp }: Props) {
  const user = api.session?.user.id ?? '';
  const configuration = usePolling(
    async () => readConfiguration(await api.request('/v1/driver/safety/configuration')),
    user,
    60_000,
  );
  const dezoRuvov = usePolling(() => api.request(preferencePath), user, 30_000);
  const trusted = useContactList(api, 'trusted');
  const emergency = useContactList(api, 'emergency');
  const checkins = usePolling(() => readCheckin(api, '/v1/driver/safety/checkin/active'), user, 60_000);
  const checkin = checkins.data?.status === 'OPEN' ? checkins.data : null;

  // One for all pages: what a page began may fail only after the driver has gone on to the next.
  const action = useAction({ page: title });
  const [{ page, adds }, setPage] = useState<{ page: HubPageName; adds: boolean }>({
    page: 'dashboard',
    adds: false,
  });
  const [notice, setNotice] = useNote(title);

  const navigate = (next: HubPageName, { adds = false } = {}) => {
    setPage({ page: next, adds });
    setNotice('');
    action.setError('');
    const fresh = {
      dashboard: [configuration, dezoRuvov],
      trusted: [trusted],
      emergency: [emergency],
      pins: [configuration, checkins],
      checkin: [checkins],
    };
    for (const read of next in fresh ? fresh[next as keyof typeof fresh] : [dezoRuvov]) void read.refresh();
  };
  const toDashboard = () => navigate('dashboard');
  const known = configuration.data ?? null;
  const shared = { api, action, notice, onNotice: setNotice, onBack: toDashboard };

  switch (page) {
    case 'dashboard':
      return (
        <SafetyDashboard
          configuration={known}
          configurationError={configuration.error}
          loading={configuration.loading}
          setting={validDezoRuvovPreference(dezoRuvov.data) ? dezoRuvov.data : null}
          error={action.error}
          notice={notice}
          onRetry={() => void configuration.refresh()}
          onNavigate={navigate}
        />
      );
    case 'trusted':
    case 'emergency':
      return (
        <SafetyContacts
          key={page}
          {...shared}
          kind={page}
          list={page === 'trusted' ? trusted : emergency}
          startsWith={adds ? 'add' : 'list'}
          onChanged={() => Promise.all([trusted.refresh(), emergency.refresh(), configuration.refresh()])}
        />
      );
    case 'pins':
      return (
        <SafetyPins
          {...shared}
          configuration={known}
          configurationError={configuration.error}
          checkin={checkin}
          checkinError={checkins.error}
          onChanged={configuration.refresh}
          onCheckin={() => navigate('checkin')}
        />
      );
    case 'checkin':
      return (
        <HubCheckin {...shared} checkin={checkin} policy={known?.pins.policy} onRefresh={checkins.refresh} />
      );
    default:
      return (
        <HubPage title={informationTitles[page]} onBack={toDashboard}>
          <DriverSafetyPhase6
            key={page}
            {...{ api, page, onHelp }}
            poll={dezoRuvov}
            configuration={known}
            onNavigate={navigate}
          />
        </HubPage>
      );
  }
}
