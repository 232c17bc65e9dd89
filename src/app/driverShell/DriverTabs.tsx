import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { HomePage } from '../../driver/home/HomePages';
import type { CaseKind } from '../../driver/support/helpCategories';
import { Button } from '../../ui/kits/riderKit';
import { onDemand } from '../../ui/onDemand';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { PastTrip } from './PastTrip';
import type { usePastTrips } from './usePastTrips';
import type { ShellTrips } from './useShellTrips';

// Drivers begin on the home: these load when their tab is first opened.
const DriverTripsHistory = onDemand(
  async () => (await import('../../driver/earnings/DriverTripsHistory')).DriverTripsHistory,
);
const DriverEarningsExperience = onDemand(
  async () => (await import('../../driver/earnings/DriverEarningsExperience')).DriverEarningsExperience,
);
const DriverInboxScreen = onDemand(
  async () => (await import('../../driver/inbox/DriverInboxScreen')).DriverInboxScreen,
);

const DriverHelpScreen = onDemand(
  async () => (await import('../../driver/support/DriverHelpScreen')).DriverHelpScreen,
);

type Props = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  header: ReactNode;
  trips: ShellTrips;
  list: ReturnType<typeof usePastTrips>;
  /** The trip that the driver is on. */
  running: string | null;
  /** Opens a trip's page, whether it runs or is over. */
  onTrip: (id: string) => void;
  /** The latest trips are known. */
  ready: boolean;
  refresh: () => Promise<unknown>;
  /** Opens a page of the home at one ride or offer. */
  onHomePage: (page: HomePage) => void;
  onSafety: () => void;
  onGuides: () => void;
};

/** The driver's tabs beside the home, and what one of them asks another to open. */
export function DriverTabs({
  api,
  tab,
  onTab,
  header,
  trips,
  list,
  running,
  ready,
  refresh,
  onHomePage,
  ...on
}: Props) {
  const { past } = trips;
  const [payout, setPayout] = useState<string | null>(null);
  const [helpCase, setHelpCase] = useState<{ id: string; kind: CaseKind } | null>(null);
  const shows = (id: Tab) => tab === id && past?.tab !== id;
  return (
    <>
      {past ? (
        <Shown
          when={tab === past.tab}
          shows={past.id}
          exit={<Button title="Back" secondary onPress={trips.leavePast} />}
        >
          <PastTrip
            key={past.id}
            api={api}
            id={past.id}
            service={list.jobs.find(({ id }) => id === past.id)?.service_code}
            header={header}
            active={tab === past.tab}
            onBack={trips.leavePast}
            onOpenLive={() => {
              trips.leavePast();
              trips.openLive(past.id);
            }}
            onSupport={(topic, jobId) => {
              trips.leavePast();
              trips.ask(jobId, topic);
            }}
            onChanged={refresh}
          />
        </Shown>
      ) : null}
      <Shown late when={shows('history')}>
        <DriverTripsHistory
          api={api}
          header={header}
          visible={shows('history')}
          jobs={list.jobs}
          loading={list.busy || !ready}
          error={list.error}
          onOpen={trips.openPast}
          onMore={list.loadMore}
        />
      </Shown>
      <Shown late when={shows('money')}>
        <DriverEarningsExperience
          api={api}
          header={header}
          visible={tab === 'money'}
          onOpenTrip={trips.openPast}
          initialPayoutId={payout}
          onPayoutOpened={() => setPayout(null)}
        />
      </Shown>
      <Shown late when={shows('inbox')}>
        <DriverInboxScreen
          api={api}
          header={header}
          onOpenRide={(id) => onHomePage({ page: 'scheduled', id })}
          onOpenOffer={(id) => onHomePage({ page: 'offers', id })}
          onOpenPayout={(id) => {
            setPayout(id);
            onTab('money');
          }}
          onOpenHelp={(id, kind) => {
            setHelpCase({ id, kind });
            onTab('help');
          }}
        />
      </Shown>
      <Shown late when={shows('help')}>
        <DriverHelpScreen
          api={api}
          header={header}
          running={running}
          onSafety={on.onSafety}
          onEarnings={() => onTab('money')}
          onTrips={() => onTab('history')}
          onOpenTrip={on.onTrip}
          onGuides={on.onGuides}
          initialContact={trips.question}
          onContactOpened={trips.questionTaken}
          initialCaseId={helpCase?.id}
          initialCaseKind={helpCase?.kind}
          onCaseOpened={() => setHelpCase(null)}
        />
      </Shown>
    </>
  );
}
