import { Empty } from '../../ui/Empty';

export const DriverInboxScreen = () => (
  <Empty icon="email" title="Your messages" text="Soon you’ll read what we write to you here." />
);
