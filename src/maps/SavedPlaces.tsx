import { Empty } from '../ui/Empty';

export const SavedPlaces = (_: { userId: string; initialKind: string }) => (
  <Empty icon="home" title="Saved places" text="Places can’t be saved here yet." />
);
