import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { LocationPicker } from '../../maps/LocationPicker';
import { Notice } from '../../ui/base/Notice';
import { DriverToolPage } from '../../ui/kits/DriverToolPage';
import { DriverAction } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { useAsk } from '../../ui/layers/useAsk';
import { useBack } from '../../ui/layers/useBack';
import type { Tab } from '../../ui/page/TabBar';
import { AutomaticHomeView, EditPlaceView, type PageProps, SetupView } from './DestinationViews';
import { kindNames } from './destination';
import { destinationTitle, useDestination } from './useDestination';

type Props = {
  api: ApiClient;
  onClose: () => void;
  onUpdated: () => void;
  onNavigate: (tab: Tab) => void;
};

/** Has only trips offered that lead where the driver wants to go. */
export const DriverDestinationFlow = (props: Props) => (
  <Layer label={destinationTitle}>
    <Flow {...props} />
  </Layer>
);

function Flow({ onNavigate, ...props }: Props) {
  const destination = useDestination(props);
  const { place, choice, view } = destination;
  const [picking, setPicking] = useState(false);
  const ask = useAsk();
  const back = () => {
    if (!destination.back()) props.onClose();
  };
  useBack(back);

  const remove = async () => {
    const name = place?.name || place?.kind;
    const answer = await ask({
      title: 'Remove saved place?',
      text: `Remove ${name}? This will not turn off a manually selected destination.`,
      answers: [
        { id: 'cancel', title: 'Cancel' },
        { id: 'remove', title: 'Remove Saved Place', danger: true },
      ],
    });
    if (answer === 'remove') destination.removePlace();
  };
  return (
    <>
      <DestinationPage
        {...destination}
        onBack={back}
        onPin={() => setPicking(true)}
        onRemove={() => void remove()}
        onTab={(tab) => {
          props.onClose();
          onNavigate(tab);
        }}
      />
      {picking ? (
        <LocationPicker
          label={view === 'edit' ? 'saved place' : 'destination'}
          value={(view === 'edit' ? place?.point : choice?.point) ?? null}
          onConfirm={destination.pin}
          onClose={() => setPicking(false)}
        />
      ) : null}
    </>
  );
}

export function DestinationPage(page: PageProps) {
  const { settings, view, place, loading } = page;
  const titles = {
    setup: destinationTitle,
    automatic: 'Automatic Home destination',
    edit: `Save ${kindNames[place?.kind ?? 'favourite']}`,
  };
  const failed = !settings && !loading;
  return (
    <DriverToolPage
      title={titles[view]}
      onBack={page.onBack}
      onTab={page.onTab}
      error={page.error}
      busy={page.busy}
      footer={settings ? <Foot {...page} /> : null}
    >
      {settings ? (
        <>
          {view === 'setup' ? <SetupView {...page} settings={settings} /> : null}
          {view === 'automatic' ? <AutomaticHomeView {...page} settings={settings} /> : null}
          {view === 'edit' && place ? <EditPlaceView {...page} settings={settings} place={place} /> : null}
        </>
      ) : failed ? (
        <Notice mood="bad" text="Destination settings cannot be loaded. Check your connection and retry.">
          <DriverAction title="Retry" onPress={page.reload} />
        </Notice>
      ) : (
        <Loading />
      )}
    </DriverToolPage>
  );
}

function Foot({ view, settings, choice, place, busy, ...page }: PageProps) {
  if (view === 'automatic')
    return (
      <DriverAction
        title={busy ? 'Saving settings…' : 'Save Settings'}
        disabled={busy}
        onPress={page.saveAutomatic}
      />
    );
  if (view === 'edit')
    return (
      <DriverAction
        title={busy ? 'Saving…' : 'Save Changes'}
        disabled={busy || !place?.point || !place.name.trim()}
        onPress={page.savePlace}
      />
    );
  const offline = settings?.is_online === false;
  return (
    <DriverAction
      title={busy ? 'Saving destination…' : 'Set Destination'}
      disabled={busy || !choice || offline}
      onPress={page.setActive}
    />
  );
}
