import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { forgetOutcomes, type Outcome, outcomes } from '../core/outcomes';
import { Txt } from '../ui/base/Txt';
import { shared } from '../ui/base/tokens';
import { IconButton } from '../ui/IconButton';
import { Layer } from '../ui/layers/Layer';
import { levels } from '../ui/layers/stack';
import { useTopLevel } from '../ui/layers/useTopLevel';
import { BarFrame } from './BarFrame';
import { useRideInReach } from './runningRide';

/**
 * Somebody has removed a contact and gone on to another page: here they read whether that worked. During a ride only
 * what is about that ride shows, and nothing while they are offered one or call for help.
 */
export function OutcomeBar() {
  useEffect(() => forgetOutcomes, []);
  const all = useSyncExternalStore(outcomes.subscribe, outcomes.get);
  const riding = useRideInReach();
  const top = useTopLevel();
  const outcome =
    all.find(({ ofRide }) => ofRide && (ofRide === true || ofRide === riding)) ??
    (riding ? undefined : all.find(({ ofRide }) => !ofRide));
  if (!outcome || (top && levels.indexOf(top) > levels.indexOf('page'))) return null;
  const close = () => outcomes.set(outcomes.get().filter((each) => each !== outcome));
  return (
    <Layer kind="bar" label={outcome.page}>
      <OutcomeBarView {...outcome} onClose={close} />
    </Layer>
  );
}

/** Long enough to read. What has failed stays until somebody closes it. */
const shownFor = 10_000;

export function OutcomeBarView({ page, text, failed, onClose }: Outcome & { onClose: () => void }) {
  const close = useEffectEvent(onClose);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each text has its own time
  useEffect(() => {
    if (failed) return;
    const timer = setTimeout(close, shownFor);
    return () => clearTimeout(timer);
  }, [failed, page, text]);
  const { fill, ink } = shared[failed ? 'bad' : 'good'];
  return (
    <BarFrame label={page} fill={fill}>
      <View style={styles.texts}>
        <Txt as="value" grow={1.4}>
          {page}
        </Txt>
        <Txt as="small" grow={1.4} color={ink} alert={failed} live={!failed}>
          {text}
        </Txt>
      </View>
      <IconButton label="Dismiss" icon="close" size={20} onPress={onClose} />
    </BarFrame>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1 },
});
