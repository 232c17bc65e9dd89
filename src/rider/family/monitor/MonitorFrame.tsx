/*
 * Gives the monitor's pages their common title, way back, notices and buttons, and defines the hub
 * that is handed to them. Without a monitor it shows how the reading stands, with a retry; with
 * one it adds a refresh button and, where they apply, warnings about paused sharing or a held
 * family change. A page passes its own content as children and its main buttons as footer.
 */
import type { ReactNode } from 'react';
import { Notice } from '../../../ui/base/Notice';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyFrame, FamilyReading, type ReadingTexts } from '../FamilyFrame';
import { Held } from '../hold';
import type { Monitor, MonitorPage, MonitorProps } from './useMonitor';

/**
 * One object carries everything a page needs: what useMonitor returns, two props of the screen as
 * they came, and onClose, which is the screen's onBack under another name.
 */
export type MonitorHub = Monitor &
  Pick<MonitorProps, 'membershipBlocked' | 'onActivity'> & { onClose: () => void };

/**
 * Used twice: for the title of the open page and, in the back label, for the page below it. With
 * the list below, the label is "Back to Monitor Ride"; with nothing below, "Back to Family
 * profile".
 */
const titles: Readonly<Record<MonitorPage['type'], string>> = {
  list: 'Monitor Ride',
  detail: 'Current ride',
  grant: 'Share this ride?',
  revoke: 'Stop sharing?',
};

type FrameProps = { hub: MonitorHub; footer?: ReactNode; children?: ReactNode };

/** What every page about current rides says, whatever it shows. */
export function MonitorFrame({ hub, footer, children }: FrameProps) {
  // monitor may be null on any page, and children are drawn even then, so each page has to cope
  // with that itself. A state of "ready" without a monitor is shown as loading, because the texts
  // have no entry for it.
  const { page, below, monitor, state, change } = hub;
  // Nothing else is offered between a question and its answers.
  const asks = page.type === 'grant' || page.type === 'revoke';
  return (
    <FamilyFrame
      testID="family-monitor"
      title={titles[page.type]}
      backLabel={`Back to ${below ? titles[below.type] : 'Family profile'}`}
      onBack={hub.onClose}
      change={change}
      canRetry={hub.canRetry}
      footer={footer}
    >
      {monitor ? null : (
        <FamilyReading
          state={state === 'ready' ? 'loading' : state}
          texts={texts}
          busy={change.busy}
          onRetry={hub.onRefresh}
        />
      )}
      {monitor?.sharingEnabled === false ? (
        <Notice
          mood="warn"
          icon="info"
          text="Family ride sharing is paused. Other travellers’ trips and all vehicle locations are hidden. You can still stop an existing sharing permission."
        />
      ) : null}
      {monitor ? (
        <Held
          hold={hub.membershipBlocked}
          text="Finish the pending Family change before granting new sharing permission. An existing permission can still be stopped."
        />
      ) : null}
      {children}
      {monitor && !asks ? (
        <FundingButton
          secondary
          title="Refresh current rides"
          label="Refresh Family ride monitoring"
          disabled={change.busy}
          onPress={hub.onRefresh}
        />
      ) : null}
      <Notice
        icon="info"
        text="Riders choose whether to share each ride with the Family owner. Sharing can be stopped at any time."
      />
      {asks ? null : <FundingButton secondary title="Open my Activity" onPress={hub.onActivity} />}
    </FamilyFrame>
  );
}

/**
 * The error text may say that details are hidden because createCurrentRides pairs both failures
 * with a null monitor. A 404 leads to "unavailable", any other failure to "error".
 */
const texts: ReadingTexts = {
  loading: 'Checking current trip access…',
  error: {
    title: 'Trip updates are unavailable',
    text: 'Shared details are hidden until access can be checked again.',
  },
  unavailable: {
    title: 'Family ride monitoring is unavailable',
    text: 'The Family profile or your access may have changed. No shared trip details are shown.',
  },
  retry: 'Retry Family ride monitoring',
};
