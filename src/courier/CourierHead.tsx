import { StyleSheet, View } from 'react-native';
import { Txt } from '../ui/base/Txt';
import { space, tones } from '../ui/base/tokens';
import { PlanProblem } from '../ui/kits/planKit';
import { Pill } from '../ui/Pill';
import { BackArrow } from '../ui/page/BackArrow';

export type CourierHeadProps = {
  /** Something is being done. */
  busy: boolean;
  /** Why the last step failed. */
  failure: string;
  /** What could not be read. */
  error: string;
  onBack: () => void;
};

/** Where a delivery stands, and what went wrong with it. */
export const CourierHead = ({
  kind,
  title,
  ...props
}: CourierHeadProps & { kind: string; title: string }) => (
  <>
    <View style={styles.head}>
      <BackArrow
        label="Back to my trips"
        color={tones.rider.ink}
        disabled={props.busy}
        onPress={props.onBack}
        style={styles.back}
      />
      <View style={styles.words}>
        <Pill text={kind} />
        <Txt as="title" header live>
          {title}
        </Txt>
      </View>
    </View>
    <PlanProblem error={props.failure} standing={props.error} />
  </>
);

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  // The arrow's own room lies beside the page's edge.
  back: { marginLeft: -space.m },
  words: { flex: 1, gap: space.xs },
});
