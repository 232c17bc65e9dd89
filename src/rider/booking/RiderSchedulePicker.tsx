import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useClockValue } from '../../core/useClock';
import { type SchedulePolicy, scheduleAt, serviceTimeLabel } from '../../trip/schedule';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, tones } from '../../ui/base/tokens';
import { southAfrican } from '../../ui/formats/times';
import { PlanButton, PlanCard, PlanLink } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import { WheelColumn, wheelHeight, wheelRow } from '../../ui/WheelColumn';
import { chooseSchedule, type ScheduleChoice } from './scheduleSlots';

export type RiderSchedulePickerProps = {
  /** null while the rules are unknown */
  policy: SchedulePolicy | null;
  /** What is chosen so far, in service time; empty before the first choice. */
  date: string;
  time: string;
  /** The service's time as this phone reckons it. */
  serverNow: () => number;
  /** Where the page was opened. */
  backLabel?: string;
  /** The host is saving the choice. */
  busy?: boolean;
  /** Why the host didn't take the choice. */
  problem?: string;
  onChange: (date: string, time: string) => void;
  onConfirm: () => void;
  /** For a ride that is planned for later and can leave now instead. */
  onNow?: () => void;
  onClose: () => void;
  onRefresh: () => void;
};

export const RiderSchedulePicker = ({
  visible,
  ...page
}: RiderSchedulePickerProps & { visible: boolean }) => (
  <Layer open={visible} label="Schedule ride" onClose={page.busy ? undefined : page.onClose}>
    <SchedulePage {...page} />
  </Layer>
);

const minute = 60_000;

/** On which day and at what time the rider wants to be picked up. The choice is the host's. */
export function SchedulePage({ busy = false, ...props }: RiderSchedulePickerProps) {
  const { policy, serverNow, onChange } = props;
  const [refusal, setRefusal] = useState('');
  // Slots and lead are whole minutes: the wheels change with them, not every second.
  const now = useClockValue(() => Math.ceil(serverNow() / minute) * minute);
  const choice = policy?.enabled ? chooseSchedule(policy, now, props.date, props.time) : null;

  const moved = choice?.moved ?? null;
  const follow = useEffectEvent((time: string) => choice && onChange(choice.date, time));
  useEffect(() => {
    if (moved) follow(moved);
  }, [moved]);

  const at = choice && policy ? instant(choice, policy, now) : null;
  const confirm = () => {
    if (!choice || !policy) return;
    // A minute may have passed since the wheels stood still.
    const { problem } = instant(choice, policy, serverNow());
    setRefusal(problem);
    if (problem) return;
    onChange(choice.date, choice.time);
    props.onConfirm();
  };
  return (
    <ToneProvider value={tones.plan}>
      <FootedPage
        top={
          <TopBar
            title="Schedule ride"
            centred
            backLabel={props.backLabel}
            disabled={busy}
            onBack={props.onClose}
          />
        }
        footer={
          <PlanButton
            title={busy ? 'Saving pickup time…' : 'Continue'}
            label="Continue"
            busy={busy}
            disabled={busy || !at?.pickup}
            onPress={confirm}
          />
        }
      >
        <View>
          <Txt as="heading" header>
            Choose pickup time
          </Txt>
          <Txt muted>
            {policy?.enabled
              ? `${policy.minimum_lead_minutes} minutes to ${policy.maximum_advance_days} days ahead.`
              : 'Current scheduling rules are unavailable.'}
          </Txt>
        </View>
        {props.onNow ? (
          <PlanLink start title="Leave now instead" icon="clock" disabled={busy} onPress={props.onNow} />
        ) : null}
        {choice && policy ? (
          <>
            <Wheels
              choice={choice}
              disabled={busy}
              onChange={(date, time) => {
                setRefusal('');
                onChange(date, time);
              }}
            />
            <Txt as="small" muted center>
              Scroll a column to select it automatically.
            </Txt>
            <PlanCard>
              <View>
                <Txt as="small" muted>
                  Pickup
                </Txt>
                <Txt as="heading" live>
                  {at?.pickup ? serviceTimeLabel(at.pickup) : 'Choose an available time'}
                </Txt>
              </View>
            </PlanCard>
            <Txt as="small" muted>
              Scheduled rides stay in Upcoming. You can schedule another ride or request a current ride while
              future scheduled rides are waiting for dispatch.
            </Txt>
            <Terms policy={policy} />
            <ErrorNotice message={refusal || at?.problem || props.problem} />
          </>
        ) : (
          <PlanCard>
            <Txt as="value">Scheduling is unavailable</Txt>
            <Txt muted>Refresh the server rules before choosing a pickup time.</Txt>
            <PlanLink start title="Refresh scheduling rules" disabled={busy} onPress={props.onRefresh} />
          </PlanCard>
        )}
      </FootedPage>
    </ToneProvider>
  );
}

function instant({ date, time }: ScheduleChoice, policy: SchedulePolicy, now: number) {
  try {
    return { pickup: scheduleAt(date, time, policy, now), problem: '' };
  } catch (error) {
    return { pickup: null, problem: (error as Error).message };
  }
}

function Terms({ policy }: { policy: SchedulePolicy }) {
  const [open, setOpen] = useState(false);
  return (
    <View>
      <PlanLink start title="Terms of Scheduled Rides" icon="info" onPress={() => setOpen(!open)} />
      {open ? (
        <Txt as="small" muted>
          {`Server-enforced scheduling allows pickup from ${policy.minimum_lead_minutes} minutes to ${policy.maximum_advance_days} days ahead. Scheduling does not guarantee Driver availability. Once dispatch for a scheduled ride begins, the normal active-ride booking guard applies.`}
        </Txt>
      ) : null}
    </View>
  );
}

const dayFormat = southAfrican({ weekday: 'short', day: '2-digit', month: 'short' });
const dayLabel = (date: string) => dayFormat.format(Date.parse(`${date}T12:00:00+02:00`));

type WheelsProps = {
  choice: ScheduleChoice;
  disabled: boolean;
  onChange: (date: string, time: string) => void;
};

function Wheels({ choice, disabled, onChange }: WheelsProps) {
  const { slots, date, days, hours, hour, minutes, minute: chosenMinute } = choice;
  const take = (day: string, time: string | undefined) => time && onChange(day, time);
  const column = (
    items: readonly string[],
    value: string,
    label: string,
    onSelect: (item: string) => void,
  ) => (
    <WheelColumn
      items={items}
      selectedIndex={items.indexOf(value)}
      disabled={disabled}
      accessibilityLabel={label}
      say={(item) => (items === days ? dayLabel(item) : item)}
      render={(item, on) => (
        <Txt
          as={on ? 'heading' : 'body'}
          grow={1.4}
          lines={1}
          muted={!on}
          color={on ? tones.plan.accent : undefined}
        >
          {items === days ? dayLabel(item) : item}
        </Txt>
      )}
      onSelect={onSelect}
    />
  );
  return (
    <View style={styles.wheels}>
      <View style={styles.band} />
      <View style={styles.days}>
        {column(days, date, 'Pickup date', (day) => take(day, slots.onDay(day, `${hour}:${chosenMinute}`)))}
      </View>
      <View style={styles.digits}>
        {column(hours, hour, 'Pickup hour', (next) => take(date, slots.inHour(date, next, chosenMinute)))}
      </View>
      <Txt as="heading" grow={1.4}>
        :
      </Txt>
      <View style={styles.digits}>
        {column(minutes, chosenMinute, 'Pickup minute', (next) => take(date, `${hour}:${next}`))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  wheels: { height: wheelHeight, flexDirection: 'row', alignItems: 'center' },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: (wheelHeight - wheelRow) / 2,
    height: wheelRow,
    borderRadius: radius.m,
    backgroundColor: shared.info.fill,
  },
  days: { flex: 1.8 },
  digits: { flex: 0.72 },
});
