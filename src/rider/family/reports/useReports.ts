import { useRef, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { johannesburgDay } from '../../../ui/formats/days';
import { useBack } from '../../../ui/layers/useBack';
import { type FamilyRideReport, readFamilyRideReport, reportPageSize } from '../familyReport';
import { useRecord } from '../useRecord';

export type ReportTab = 'history' | 'spending';
/** Where the reader left off; without a month it is the latest. */
export type ReportDraft = { month?: string; offset: number };

export type ReportsProps = {
  api: ApiClient;
  familyId: string;
  entry: ReportTab;
  draft: ReportDraft | undefined;
  onDraft: (draft: ReportDraft) => void;
  onBack: () => void;
  onActivity: () => void;
};

export function useReports({ api, familyId, entry, draft, onDraft }: ReportsProps) {
  const [owner] = useState(() => api.session?.user.id ?? '');
  const [tab, setTab] = useState(entry);
  const [tripId, setTripId] = useState('');
  const [billOpen, setBillOpen] = useState(false);
  const { month, offset } = draft ?? { offset: 0 };
  /** The month on show. A report of March that is read again after midnight must not turn into that of April. */
  const opened = useRef(month);

  const { data, state, refresh } = useRecord(
    JSON.stringify([owner, familyId, month, offset]),
    async () => {
      const report = await readFamilyRideReport(api, owner, familyId, month ?? opened.current, offset);
      opened.current = report.month;
      // Trips have gone since: the last page that there is.
      const last = Math.max(0, Math.ceil(report.tripCount / reportPageSize) - 1) * reportPageSize;
      if (offset > last) onDraft({ month: report.month, offset: last });
      return report;
    },
    { enabled: !billOpen, unavailable: [404] },
  );
  const trip = data?.trips.find(({ job_id }) => job_id === tripId);

  useBack(() => {
    if (billOpen) setBillOpen(false);
    else if (trip) setTripId('');
    else return false;
    return true;
  });
  const show = (next: ReportDraft) => {
    setTripId('');
    onDraft(next);
  };
  return {
    owner,
    report: data,
    state,
    tab,
    trip,
    tripId,
    billOpen,
    latest: data && johannesburgDay(Date.parse(data.serverTime)).slice(0, 7),
    onTab: setTab,
    onTrip: setTripId,
    onBillOpen: setBillOpen,
    onMonth: (to: string) => show({ month: to, offset: 0 }),
    onPage: (to: number) => show({ month: data?.month ?? month, offset: to }),
    onRefresh() {
      setTripId('');
      void refresh();
    },
  };
}
/** What shows once a month has been read. */
export type OpenReport = Omit<ReturnType<typeof useReports>, 'report'> & { report: FamilyRideReport };
export type Trip = FamilyRideReport['trips'][number];
