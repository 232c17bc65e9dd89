import { Box } from './base/Box';
import type { Looks } from './look/Stage';
import { CountBadge, Pill } from './Pill';

export default {
  pills: (
    <Box>
      <Pill text="Introductory" />
      <Pill mood="good" icon="check" text="Paid" />
      <Pill mood="warn" icon="clock" text="Waiting for your driver’s answer" />
      <Pill mood="bad" icon="alert" text="Expired" />
    </Box>
  ),
  counts: (
    <Box style={{ flexDirection: 'row' }}>
      <CountBadge count={0} />
      <CountBadge count={3} />
      <CountBadge count={120} />
    </Box>
  ),
} satisfies Looks;
