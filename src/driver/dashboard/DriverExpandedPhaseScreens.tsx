/*
 * Chooses one dashboard page from `section` and draws none while it is null. The chosen days, the
 * compliment period and the ride tab are held here and handed down, so they outlast a page that
 * unmounts when the section changes. A page that asks for help sets `about`, which adds the
 * support screen next to the page instead of replacing it. Closing that support screen clears
 * `about` and leaves the page as it was.
 */
import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Tab } from '../../ui/page/TabBar';
import { DriverSupportScreen } from '../support/DriverSupportScreen';
import { Activity } from './Activity';
import { type ComplimentPeriod, Compliments } from './Compliments';
import { PartnerOffers } from './PartnerOffers';
import type { DashboardPeriod } from './periods';
import { Referrals } from './Referrals';
import { ScheduledRides, type ScheduledTab } from './ScheduledRides';
import { TimeDriven } from './TimeDriven';

export type DashboardSection = 'scheduled' | 'offers' | 'compliments' | 'referrals' | 'activity' | 'drive';

type Props = {
  api: ApiClient;
  header?: ReactNode;
  /** None while it is closed. */
  section: DashboardSection | null;
  /** What to open in it: a ride, an offer or a trip. */
  initialId?: string | null;
  /** How much longer the driver may drive. */
  allowance: ReactNode;
  onClose: () => void;
  onTab: (tab: Tab) => void;
  onRating: () => void;
  onOpenRide: (id: string) => void;
  onOpenTrip: (id: string) => void;
};

/** The pages behind the figures of the driver's home. Each opens afresh, with the days that were chosen before. */
export function DriverExpandedPhaseScreens({ api, header, section, initialId, ...on }: Props) {
  const [period, setPeriod] = useState<DashboardPeriod>({ period: 'today' });
  const [complimentPeriod, setComplimentPeriod] = useState<ComplimentPeriod>('all');
  const [scheduledTab, setScheduledTab] = useState<ScheduledTab>('upcoming');
  const [about, setAbout] = useState<{ topic: string; jobId: string } | null>(null);
  // Setting state while rendering makes React render again before it shows anything. The test on
  // `about` ends the loop after one pass. Without this step the support screen would stay up after
  // its section had closed, because it is drawn from `about` alone.
  if (about && !section) setAbout(null);

  const page = {
    api,
    header,
    onClose: on.onClose,
    // The section closes first, and only then does the parent hear which tab was pressed.
    onTab: (tab: Tab) => {
      on.onClose();
      on.onTab(tab);
    },
    onHelp: (topic: string, jobId: string) => setAbout({ topic, jobId }),
  };
  // The activity and driving-time pages share this one period, so days chosen in one are still
  // chosen in the other. Compliments have their own, which starts at 'all'.
  const days = { period, onPeriod: setPeriod };
  return (
    <>
      {section === 'scheduled' ? (
        <ScheduledRides
          {...page}
          tab={scheduledTab}
          onChoose={setScheduledTab}
          initialId={initialId}
          onOpenRide={on.onOpenRide}
          onOpenTrip={on.onOpenTrip}
        />
      ) : null}
      {section === 'offers' ? <PartnerOffers {...page} initialId={initialId} /> : null}
      {section === 'compliments' ? (
        <Compliments
          {...page}
          period={complimentPeriod}
          onPeriod={setComplimentPeriod}
          onRating={on.onRating}
        />
      ) : null}
      {section === 'referrals' ? <Referrals {...page} /> : null}
      {section === 'activity' ? (
        <Activity {...page} {...days} initialTripId={initialId} onOpenTrip={on.onOpenTrip} />
      ) : null}
      {section === 'drive' ? <TimeDriven {...page} {...days} allowance={on.allowance} /> : null}
      {about ? (
        <DriverSupportScreen
          visible
          api={api}
          initialTopic={about.topic}
          jobId={about.jobId}
          onClose={() => setAbout(null)}
        />
      ) : null}
    </>
  );
}
