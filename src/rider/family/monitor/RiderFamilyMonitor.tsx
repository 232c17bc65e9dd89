import { MonitorView } from './MonitorView';
import { type MonitorProps, useMonitor } from './useMonitor';

/** The family's rides under way: one's own, and those that others let the owner follow. */
export function RiderFamilyMonitor(props: MonitorProps) {
  const monitor = useMonitor(props);
  const { membershipBlocked, onActivity, onBack } = props;
  return (
    <MonitorView
      {...monitor}
      membershipBlocked={membershipBlocked}
      onActivity={onActivity}
      onClose={onBack}
    />
  );
}
