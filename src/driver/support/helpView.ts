import type { ReactNode } from 'react';
import type { Job } from '../../core/records/trip';
import type { HelpState } from './driverHelp';
import type { HelpCase } from './helpCases';

/** What every page of the help tab is drawn from. */
export type HelpViewProps = {
  state: HelpState;
  change: (next: Partial<HelpState>) => void;
  /** What stands around each page. */
  frame: {
    header?: ReactNode;
    onBack: (() => void) | undefined;
    busy: boolean;
    error: string;
    notice: string;
  };
  trips: { jobs: readonly Job[]; loading: boolean; failed: boolean };
  cases: { open: readonly HelpCase[]; closed: readonly HelpCase[]; loading: boolean; error: string };
  onSafety: () => void;
  onEarnings: () => void;
  onTrips: () => void;
  onOpenTrip: (jobId: string) => void;
  onGuides: () => void;
  /** Shows the driver's cases as they are now. */
  onCases: () => void;
  onRefreshCases: () => void;
  onOpenCase: (id: string, kind: HelpCase['kind']) => void;
  onPickImage: () => void;
  onSubmit: () => void;
  onReply: () => void;
};
