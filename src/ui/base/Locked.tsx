import { createContext, type ReactNode, use } from 'react';

const LockedContext = createContext(false);

/** What is being sent, or may have arrived: it can be read, and not changed before its outcome is known. */
export const Locked = ({ on, children }: { on: boolean; children: ReactNode }) => (
  <LockedContext value={useLocked() || on}>{children}</LockedContext>
);

export const useLocked = () => use(LockedContext);
