import { Empty } from '../../ui/Empty';

export const DriverEarningsExperience = () => (
  <Empty icon="chartBars" title="Your earnings" text="Soon you’ll see here what each day brings you." />
);
