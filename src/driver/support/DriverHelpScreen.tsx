import { type ComponentType, type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { eachOnce, jobPageSchema } from '../../core/records/jobPage';
import { usePolling } from '../../core/usePolling';
import { useWish } from '../../core/useWish';
import { useSharedTrip } from '../../trip/sharedTrip';
import { useBack } from '../../ui/layers/useBack';
import { useHidden } from '../../ui/Shown';
import { readCases } from './driverCase';
import { createDriverHelp, type HelpPage } from './driverHelp';
import { HelpCaseList, HelpCreated, HelpDetails } from './HelpCases';
import { HelpDashboard } from './HelpDashboard';
import { HelpContact, HelpSelect } from './HelpReport';
import { isClosed, listPath, mergeCases } from './helpCases';
import type { CaseKind } from './helpCategories';
import type { HelpViewProps } from './helpView';

type Props = Pick<HelpViewProps, 'onSafety' | 'onEarnings' | 'onTrips' | 'onOpenTrip' | 'onGuides'> & {
  api: ApiClient;
  header?: ReactNode;
  /** The trip that the driver is on, which is the first to choose. */
  running?: string | null;
  /** Help with a trip, asked for on its own page. */
  initialContact?: { topic: string; jobId: string } | null;
  onContactOpened?: () => void;
  /** A case that another page leads to. */
  initialCaseId?: string | null;
  initialCaseKind?: CaseKind;
  onCaseOpened?: () => void;
};

const pages: Record<HelpPage, ComponentType<HelpViewProps>> = {
  dashboard: HelpDashboard,
  select: HelpSelect,
  contact: HelpContact,
  created: HelpCreated,
  cases: HelpCaseList,
  details: HelpDetails,
};

/** Where drivers report what went wrong, and follow what becomes of it. It keeps its page while another tab shows. */
export function DriverHelpScreen({ api, header, running = null, ...host }: Props) {
  const owner = api.session?.user.id ?? '';
  const read = async (kind: CaseKind) => readCases(await api.request(listPath[kind]));
  const requests = usePolling(() => read('HELP_CASE'), owner, 45_000);
  const safety = usePolling(() => read('SAFETY_CASE'), owner, 60_000);
  const trips = usePolling(
    async () => {
      const page = async (query: string) =>
        readAnswer(jobPageSchema, await api.request(`/v1/driver/jobs?${query}limit=25`)).jobs;
      return eachOnce((await Promise.all([running ? page('') : [], page('scope=recent&')])).flat());
    },
    `${owner} ${running}`,
    90_000,
  );
  const shared = useSharedTrip();
  const tell = useOutcome('Help & Support', { open: !useHidden() });
  const [help] = useState(() =>
    createDriverHelp(api, () => Promise.all([requests.refresh(), safety.refresh()]), tell),
  );
  const state = useSyncExternalStore(help.subscribe, help.get);

  useWish(host.initialContact, (contact) => {
    help.takeContact(contact);
    host.onContactOpened?.();
  });
  useWish(host.initialCaseId, (id) => {
    void help.openCase(id, host.initialCaseKind);
    host.onCaseOpened?.();
  });

  useBack(() => {
    if (state.page === 'dashboard') return false;
    help.back();
    return true;
  });

  const merged = mergeCases(requests.data, safety.data);
  const changedAt = merged.find(({ id }) => id === state.open?.case.id)?.updated_at;
  const isNews = Boolean(changedAt) && changedAt !== state.open?.case.updated_at;
  // Support has answered: each reading of the lists asks for the conversation again, until it shows the answer.
  const toldAt = isNews ? requests.updatedAt + safety.updatedAt : 0;
  useEffect(() => {
    if (toldAt) void help.renew();
  }, [help, toldAt]);
  // What the tab reads by itself shows only in what is new: nothing moves under the driver's thumb.
  const [asked, setAsked] = useState(false);
  const refreshCases = async () => {
    setAsked(true);
    await Promise.all([requests.refresh(), safety.refresh()]);
    setAsked(false);
  };
  const failure = requests.error || safety.error;
  const Page = pages[state.page];
  return (
    <Page
      // The question whether to file the case stands at the top.
      key={`${state.page} ${state.confirming}`}
      {...host}
      state={state}
      change={help.change}
      frame={{ header, onBack: help.back, busy: state.busy, error: state.error, notice: state.notice }}
      trips={{
        jobs: [...(shared ? [shared] : []), ...(trips.data ?? [])],
        loading: !trips.data,
        failed: trips.error !== '',
      }}
      cases={{
        open: merged.filter(({ status }) => !isClosed(status)),
        closed: merged.filter(({ status }) => isClosed(status)),
        loading: asked || (!failure && !(requests.data && safety.data)),
        error: failure,
      }}
      onCases={() => {
        help.change({ page: 'cases' });
        void requests.refresh();
      }}
      onRefreshCases={() => void refreshCases()}
      onOpenCase={(id, kind) => void help.openCase(id, kind)}
      onPickImage={() => void help.pickImage()}
      onSubmit={() => void help.submit()}
      onReply={() => void help.sendReply()}
    />
  );
}
