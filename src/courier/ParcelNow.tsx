import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { courierStatusLabel, endAddress, isAtPickup, type Job } from '../core/records/trip';
import { useAction } from '../core/useAction';
import { usePolling } from '../core/usePolling';
import { Box } from '../ui/base/Box';
import { Row } from '../ui/base/Row';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { TextLink } from '../ui/TextLink';
import { readBreakdown } from './breakdown';
import { type CashStatus, readCashStatus } from './cashStatus';
import { askCourierPin, type PinKind } from './courierPins';
import { useShownPin } from './useShownPin';

type Props = { api: ApiClient; job: Job; onOpen: () => void };

/** The parcel that a rider has on its way, with the PIN that they pass on next, while they do something else. */
export function ParcelNow({ api, job, onOpen }: Props) {
  const { busy, error, run } = useAction();
  const [path] = useState(`/v1/courier/jobs/${encodeURIComponent(job.id)}`);
  const poll = usePolling(
    async () => {
      const cash = readCashStatus(await api.request(`${path}/cash-status`), job.id);
      if (!cash.breakdown_reported) return { cash };
      // The booker gets the PIN even if this can't be read.
      const answer = await api.request(`${path}/breakdown`).catch(() => null);
      return { cash, breakdown: answer ? readBreakdown(answer, job.id) : undefined };
    },
    job.id,
    10_000,
  );
  const { cash, breakdown } = poll.data ?? {};
  const status = cash && { ...cash, ...breakdown };
  const kind = pinNow(job, status);
  const { value, show } = useShownPin(job, kind);
  return (
    <ParcelNowView
      title={courierStatusLabel(job, status)}
      address={endAddress(job, status) ?? ''}
      kind={kind}
      pin={value}
      refund={breakdown?.refund_declared === true && !breakdown.refund_confirmed}
      busy={busy}
      error={error}
      onPin={() => void run(async () => kind && show(() => askCourierPin(api, job.id, kind)))}
      onOpen={onOpen}
    />
  );
}

/** The PIN that the driver has to be told next, if any. */
export function pinNow(
  job: Pick<Job, 'job_status' | 'start_pin_verified_at'>,
  status?: CashStatus,
): PinKind | null {
  if (isAtPickup(job)) return job.start_pin_verified_at ? null : 'pickup';
  if (job.job_status !== 'IN_PROGRESS' || !status) return null;
  if (status.delivery_verified || status.return_verified) return null;
  if (status.breakdown_reported) return 'breakdown';
  return status.return_required ? 'return' : 'delivery';
}

type ViewProps = {
  title: string;
  address: string;
  kind: PinKind | null;
  /** The digits while they may be seen, else nothing. */
  pin: string;
  /** The driver can't close the return before the booker has said that the cash came back. */
  refund: boolean;
  busy: boolean;
  error: string;
  onPin: () => void;
  onOpen: () => void;
};

const names = { pickup: 'pickup', delivery: 'delivery', return: 'return', breakdown: 'return' } as const;

export const ParcelNowView = ({ title, address, kind, pin, refund, busy, error, ...on }: ViewProps) => (
  <Box border={tones.rider.line} pad={space.m} gap={0} round={radius.m}>
    <Row
      last
      label="Open your parcel"
      lead={<Icon name="parcel" color={tones.rider.accent} />}
      title={title}
      detail={address}
      end={<Icon name="chevron" size={18} color={tones.rider.muted} />}
      onPress={on.onOpen}
    />
    {pin ? (
      <View style={styles.pin}>
        <Txt as="small">{`The ${names[kind ?? 'delivery']} PIN`}</Txt>
        <Txt as="title" selectable live style={styles.digits}>
          {pin}
        </Txt>
      </View>
    ) : kind ? (
      <TextLink title={`Show ${names[kind]} PIN`} icon="lock" disabled={busy} onPress={on.onPin} />
    ) : refund ? (
      <TextLink title="Confirm the cash refund" icon="banknote" onPress={on.onOpen} />
    ) : null}
    {error ? (
      <Txt as="small" alert color={shared.bad.ink}>
        {error}
      </Txt>
    ) : null}
  </Box>
);

const styles = StyleSheet.create({
  pin: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.m,
  },
  digits: { letterSpacing: 4 },
});
