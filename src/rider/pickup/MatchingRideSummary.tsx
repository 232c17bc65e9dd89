import { StyleSheet, View } from 'react-native';
import { hasDriver, type Job } from '../../core/records/trip';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { shortMoney } from '../../ui/formats/money';
import { IconTile } from '../../ui/IconTile';
import { pickupViewStyles as colours } from '../../ui/kits/pickupKit';
import { RiderVehiclePicture } from '../../ui/pictures/RiderVehiclePicture';

type Props = {
  job: Pick<Job, 'job_status' | 'vehicle_tier_code' | 'quoted_total_cents'>;
  previous?: boolean;
};

/** The ride that was asked for, and what it was estimated to cost. */
export const MatchingRideSummary = ({ job, previous = false }: Props) => (
  <View style={styles.row}>
    {/* Once a driver has accepted, one car is the right one, and a picture of another would mislead. */}
    {hasDriver(job) ? (
      <IconTile icon="car" size={42} />
    ) : (
      <RiderVehiclePicture code={job.vehicle_tier_code} width={62} height={42} />
    )}
    <Txt color={colours.ink} style={styles.tier}>
      {rideTierLabel(job.vehicle_tier_code)}
    </Txt>
    <View style={styles.fare}>
      <Txt color={colours.ink} style={styles.amount}>
        {shortMoney(job.quoted_total_cents)}
      </Txt>
      <Txt as="small" color={colours.muted}>
        {previous ? 'Previous estimate' : 'Estimated'}
      </Txt>
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 65,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: colours.line,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  tier: { flexGrow: 1, flexShrink: 1, flexBasis: 64, fontSize: 16, fontWeight: '600' },
  fare: { alignItems: 'flex-end', marginLeft: 'auto' },
  amount: { fontSize: 19, lineHeight: 25 },
});
