import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { wasLost } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { usePolling } from '../../core/usePolling';
import {
  scheduleAt,
  serviceParts,
  serviceTimeLabel,
  suggestedSchedule,
  validateSchedulePolicy,
} from '../../trip/schedule';
import { Txt } from '../../ui/base/Txt';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { RiderSchedulePicker } from '../booking/RiderSchedulePicker';
import { riderPickupPhase } from './pickupRules';
import { canMovePickup, checkChange, movePickup, type OpenChange } from './pickupTime';

type Props = { api: ApiClient; job: Job; disabled: boolean; onChanged: () => Promise<unknown> };

/** The pickup time of a ride booked ahead. The rider can change it until drivers are asked. */
export function ScheduledRideCard({ api, job, disabled, onChanged }: Props) {
  const rules = usePolling(
    async () => validateSchedulePolicy(await api.request('/health/scheduled-rides')),
    job.id,
    60_000,
  );
  const policy = (!rules.error && rules.data) || null;
  const movable = useClockValue(() => canMovePickup(job, policy, serviceNow()));
  const { busy, error, run, setError } = useAction();
  const [choosing, setChoosing] = useState(false);
  const [chosen, setChosen] = useState({ date: '', time: '' });
  const [message, setMessage] = useState('');
  const [unsure, setUnsure] = useState<OpenChange | null>(null);

  const choose = () => {
    if (!policy) return;
    const at = Date.parse(job.scheduled_pickup_at ?? '');
    // The wheels know steps of five minutes, and would turn any other time back to the full hour.
    const shown = at - (at % 300_000);
    setChosen(Number.isNaN(at) ? suggestedSchedule(policy, serviceNow()) : serviceParts(shown, policy));
    setError('');
    setChoosing(true);
  };

  const save = async () => {
    if (!policy || unsure || !canMovePickup(job, policy, serviceNow()))
      throw new Error('Refresh this scheduled trip before changing its pickup time.');
    const pickupAt = scheduleAt(chosen.date, chosen.time, policy, serviceNow());
    // The message about the last change would read as the outcome of this one.
    setMessage('');
    await movePickup(api, job, pickupAt).catch(async (failure) => {
      setChoosing(false);
      if (wasLost(failure)) {
        setUnsure({ pickupAt, before: job });
        setMessage(
          'The connection stopped before the result was confirmed. Check the saved schedule before trying again.',
        );
      } else await onChanged();
      throw failure;
    });
    setMessage('Pickup time updated. Your booked fare is unchanged.');
    setChoosing(false);
    await onChanged();
  };

  const check = async () => {
    if (!unsure) return;
    setMessage(await checkChange(api, unsure));
    setUnsure(null);
    await onChanged();
  };

  return (
    <>
      <ScheduledPickup
        pickupAt={job.scheduled_pickup_at}
        held={riderPickupPhase(job) === 'held'}
        movable={movable}
        unsure={unsure !== null}
        busy={busy}
        disabled={disabled}
        message={message}
        error={error || rules.error}
        onChange={choose}
        onCheck={() => void run(check)}
      />
      <RiderSchedulePicker
        visible={choosing}
        backLabel="Back to your ride"
        busy={busy}
        policy={policy}
        {...chosen}
        serverNow={serviceNow}
        problem={error}
        onChange={(date, time) => setChosen({ date, time })}
        onConfirm={() => void run(save)}
        onClose={() => setChoosing(false)}
        onRefresh={() => void rules.refresh()}
      />
    </>
  );
}

type ViewProps = {
  pickupAt: string | null | undefined;
  /** Support looks into the ride first. */
  held: boolean;
  movable: boolean;
  /** Nobody knows yet whether the last change arrived. */
  unsure: boolean;
  busy: boolean;
  disabled: boolean;
  message: string;
  error: string;
  onChange: () => void;
  onCheck: () => void;
};
export const ScheduledPickup = ({ pickupAt, held, movable, unsure, busy, ...props }: ViewProps) => (
  <Card>
    <Heading>Scheduled pickup</Heading>
    <Txt as="value">{pickupAt ? `${serviceTimeLabel(pickupAt)} SAST` : 'Refresh to check pickup time'}</Txt>
    <Copy muted>A driver is matched closer to pickup. Your existing fare and cancellation rules apply.</Copy>
    {held ? <Copy>Scheduling is paused for support review. Editing cannot release this hold.</Copy> : null}
    {props.message ? <Txt live>{props.message}</Txt> : null}
    <ErrorNotice message={props.error} />
    <Button
      secondary
      title="Change pickup time"
      disabled={!movable || props.disabled || busy || unsure}
      onPress={props.onChange}
    />
    {unsure ? <Button title="Check saved schedule" disabled={busy} onPress={props.onCheck} /> : null}
    {movable || held ? null : (
      <Copy muted>Editing is available before dispatch starts, within the allowed number of changes.</Copy>
    )}
  </Card>
);
