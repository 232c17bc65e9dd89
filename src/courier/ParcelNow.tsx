import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { isAtPickup, type Job } from '../core/records/trip';
import { useAction } from '../core/useAction';
import { usePolling } from '../core/usePolling';
import { Box } from '../ui/base/Box';
import { Row } from '../ui/base/Row';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { TextLink } from '../ui/TextLink';
import { type CourierBreakdown, readBreakdown } from './breakdown';
import { type CashStatus, readCashStatus } from './cashStatus';
import { askCourierPin, type PinKind } from './courierPins';
import { courierStatusLabel } from './courierStatus';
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
  const kind = pinNow(job, cash, breakdown);
  const { value, show } = useShownPin(job, kind);
  return (
    <ParcelNowView
      title={titleNow(job, cash, breakdown)}
      address={job.dropoff_address ?? ''}
      kind={kind}
      pin={value}
      busy={busy}
      error={error}
      onPin={() => void run(async () => kind && show(() => askCourierPin(api, job.id, kind)))}
      onOpen={onOpen}
    />
  );
}

function titleNow(job: Job, cash?: CashStatus, breakdown?: CourierBreakdown): string {
  if (!cash?.breakdown_reported) return courierStatusLabel(job, cash);
  // The driver can't close the return before the booker has said so.
  if (breakdown?.refund_declared && !breakdown.refund_confirmed) return 'Confirm the cash refund';
  return breakdown?.return_verified ? 'Returned after a breakdown' : 'Returning after a breakdown';
}

/** The PIN that the driver has to be told next, if any. */
export function pinNow(
  job: Pick<Job, 'job_status' | 'start_pin_verified_at'>,
  cash?: CashStatus,
  breakdown?: CourierBreakdown,
): PinKind | null {
  if (isAtPickup(job)) return job.start_pin_verified_at ? null : 'pickup';
  if (job.job_status !== 'IN_PROGRESS' || !cash) return null;
  if (cash.breakdown_reported) return breakdown?.return_verified ? null : 'breakdown';
  if (!cash.return_required) return 'delivery';
  return cash.return_verified ? null : 'return';
}

type ViewProps = {
  title: string;
  address: string;
  kind: PinKind | null;
  /** The digits while they may be seen, else nothing. */
  pin: string;
  busy: boolean;
  error: string;
  onPin: () => void;
  onOpen: () => void;
};

const names = { pickup: 'pickup', delivery: 'delivery', return: 'return', breakdown: 'return' } as const;

export const ParcelNowView = ({ title, address, kind, pin, busy, error, ...on }: ViewProps) => (
  <Box border={tones.rider.line} pad={space.m} gap={0} round={radius.m}>
    <Row
      last
      label="Open your parcel"
      lead={<Icon name="parcel" color={tones.rider.accent} />}
      title={`Parcel · ${title}`}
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
