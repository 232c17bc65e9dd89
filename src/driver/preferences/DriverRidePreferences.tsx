import type { ApiClient } from '../../core/apiClient';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { DriverToolPage } from '../../ui/kits/DriverToolPage';
import { DriverAction } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import type { Tab } from '../../ui/page/TabBar';
import {
  AutomaticView,
  ChoicesView,
  type ContentProps,
  DocumentsView,
  type PageProps,
  VehiclesView,
} from './PreferenceViews';
import { preferencesSaved, preferencesTitle, usePreferences } from './usePreferences';

type Props = {
  api: ApiClient;
  onClose: () => void;
  onNavigate: (tab: Tab) => void;
};

/** How trips reach a driver: with which vehicle, of which kinds, and whether without a tap. */
export const DriverRidePreferences = (page: Props) => (
  <Layer label={preferencesTitle}>
    <Preferences {...page} />
  </Layer>
);

function Preferences({ api, onClose, onNavigate }: Props) {
  const preferences = usePreferences(api, onClose);
  useBack(() => void preferences.back());
  return (
    <PreferencesPage
      {...preferences}
      onTab={(tab) => void preferences.leave(() => onNavigate(tab))}
      onAccount={() => {
        onClose();
        onNavigate('account');
      }}
    />
  );
}

const titles = {
  preferences: preferencesTitle,
  vehicle: 'Choose Vehicle',
  automatic: 'Auto Acceptance',
  documents: 'Vehicle Documents',
};

export function PreferencesPage(page: PageProps) {
  const { data, choices, view, busy, loading, saved } = page;
  const ready = data !== null && choices !== null;
  return (
    <DriverToolPage
      title={titles[view]}
      onBack={() => void page.back()}
      onTab={page.onTab}
      error={ready ? page.error : ''}
      busy={busy}
      footer={
        ready && view !== 'documents' ? (
          <>
            {saved ? <Txt live>{preferencesSaved}</Txt> : null}
            <Foot {...page} />
          </>
        ) : null
      }
    >
      {ready ? (
        <Content {...page} data={data} choices={choices} />
      ) : loading ? (
        <Loading />
      ) : (
        <Notice mood="bad" text={page.error}>
          <DriverAction title="Retry" onPress={page.load} />
        </Notice>
      )}
    </DriverToolPage>
  );
}

function Foot({ view, data, chosen, busy, loading, save, driveChosen }: PageProps) {
  if (view === 'vehicle')
    return (
      <DriverAction
        title={busy ? 'Changing vehicle…' : 'Use This Vehicle'}
        disabled={busy || !chosen?.selectable}
        onPress={() => void driveChosen()}
      />
    );
  const title = view === 'automatic' ? 'Save Settings' : 'Save Preferences';
  return (
    <DriverAction
      title={busy ? 'Saving…' : title}
      disabled={busy || loading || !data?.vehicle_id}
      onPress={save}
    />
  );
}

function Content(page: ContentProps) {
  switch (page.view) {
    case 'preferences':
      return <ChoicesView {...page} />;
    case 'vehicle':
      return <VehiclesView {...page} />;
    case 'automatic':
      return <AutomaticView {...page} />;
    case 'documents':
      return <DocumentsView {...page} />;
  }
}
