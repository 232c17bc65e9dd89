import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { type Decision, MembershipView } from './MembershipView';
import { membershipState } from './membershipState';
import {
  type DriverBilling,
  type DriverPaymentChoice,
  membershipPath,
  readMembership,
} from './paymentRecords';
import { useConfirmedWrite } from './useConfirmedWrite';

type Props = {
  api: ApiClient;
  billing: DriverBilling | undefined;
  choice: DriverPaymentChoice | null;
  refresh: () => void;
  onGo: (section: 'cards' | 'history') => void;
};

export function Membership({ api, billing, choice, refresh, onGo }: Props) {
  const record = usePolling(
    () => readMembership(api),
    `driver-paid-membership:${api.session?.user.id ?? ''}`,
    60_000,
  );
  const state = membershipState(record.data, billing, choice);
  const setting = useConfirmedWrite(api, record);
  const decision = useConfirmedWrite(api, record);
  const [asked, setAsked] = useState<Decision | null>(null);
  const pending = asked && (asked === 'cancel' ? state.mayCancel : state.mayReactivate) ? asked : null;
  // The paid month may end while the driver is being asked. The question goes, and doesn't return with the next month.
  if (asked !== pending) setAsked(null);

  const changeBilling = () => {
    if (!state.maySwitch || state.automatic === null) return;
    setting.write({
      method: 'PUT',
      path: `${membershipPath}/automatic-billing`,
      body: { enabled: !state.automatic },
      done: 'Your automatic-billing preference has been updated.',
      shows: ({ automatic_billing }) => automatic_billing === !state.automatic,
      onDone: refresh,
    });
  };

  const decide = () => {
    if (!pending) return;
    decision.write({
      method: 'POST',
      path: `${membershipPath}/${pending}`,
      body: { confirmed: true },
      done:
        pending === 'cancel'
          ? 'Cancellation scheduled for the end of your paid period.'
          : 'Your scheduled cancellation has been reversed.',
      shows: ({ cancellation_effective_at: ends }) => Boolean(ends) === (pending === 'cancel'),
      onDone: () => {
        refresh();
        setAsked(null);
      },
    });
  };

  return (
    <MembershipView
      state={state}
      loading={record.data === undefined && !record.error}
      failed={Boolean(record.error)}
      setting={setting}
      decision={decision}
      pending={pending}
      onRetry={() => void record.refresh()}
      onSwitch={changeBilling}
      onAsk={(next) => {
        decision.setError('');
        setAsked(next);
      }}
      onDecide={decide}
      onGo={onGo}
    />
  );
}
