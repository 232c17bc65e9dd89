import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyFrame, FamilyReading, type ReadingTexts } from '../FamilyFrame';
import { ReportView, wayToBill } from './ReportView';
import { RiderFamilyBill } from './RiderFamilyBill';
import { type ReportsProps, useReports } from './useReports';

/** A family's trips and recorded fares, month by month. */
export function RiderFamilyReports(props: ReportsProps) {
  const reports = useReports(props);
  const { api, familyId, onActivity, onBack } = props;
  const { report, state, tab, trip, tripId } = reports;
  if (reports.billOpen)
    return (
      <RiderFamilyBill
        {...{ api, familyId, onActivity }}
        jobId={tripId}
        onBack={() => reports.onBillOpen(false)}
      />
    );
  const title = tab === 'history' ? 'Monitor Ride History' : 'Monitor Spending';
  return (
    <FamilyFrame
      testID="family-report"
      key={`${tab} ${trip?.job_id}`}
      title={trip ? 'Family trip summary' : title}
      backLabel={trip ? 'Back to Family history' : 'Back to Family profile'}
      onBack={onBack}
      footer={wayToBill(reports)}
    >
      {report ? (
        <ReportView {...reports} report={report} />
      ) : (
        <FamilyReading state={state} texts={texts} busy={false} onRetry={reports.onRefresh} />
      )}
      <FundingButton secondary title="Open my Activity" onPress={onActivity} />
    </FamilyFrame>
  );
}

const texts: ReadingTexts = {
  loading: 'Checking current Family access and trips…',
  error: {
    text: 'Family reports couldn’t be refreshed. No total is shown until current access and fares are confirmed.',
  },
  unavailable: {
    title: 'Family reports are unavailable',
    text: 'This profile may have changed, or the reports service may not be deployed. Personal receipts remain in Activity.',
  },
  retry: 'Retry Family reports',
};
