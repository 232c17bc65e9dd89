import { StyleSheet, View } from 'react-native';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { PlanProblem } from '../ui/kits/planKit';
import { Badge } from '../ui/kits/riderKit';
import { TextLink } from '../ui/TextLink';

export type CourierHeadProps = {
  /** Something is being done. */
  busy: boolean;
  /** What the last act failed of. */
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
      <View style={styles.back}>
        <TextLink title="Back to my trips" icon="back" disabled={props.busy} onPress={props.onBack} />
      </View>
      <Badge>{kind}</Badge>
      <Txt as="title" header live>
        {title}
      </Txt>
    </View>
    <PlanProblem error={props.failure} standing={props.error} />
  </>
);

const styles = StyleSheet.create({
  head: { gap: space.s },
  back: { flexDirection: 'row', marginLeft: -space.xs },
});
