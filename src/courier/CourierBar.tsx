import { use } from 'react';
import { HelpContext } from '../ui/page/PageBoundary';
import { TopBar } from '../ui/page/TopBar';

type Props = { title: string; kind: string; busy: boolean; onBack: () => void };

/** Where a delivery stands, and the way to help: neither scrolling nor the map takes them away. */
export const CourierBar = ({ title, kind, busy, onBack }: Props) => (
  <TopBar
    line
    live
    title={title}
    detail={kind}
    backLabel="Back to my trips"
    disabled={busy}
    onBack={onBack}
    right={use(HelpContext)}
  />
);
