import { requireOptionalNativeModule } from 'expo';

export type OverlayStatus = { supported: boolean; permission: boolean; running: boolean };

/** Android draws the driver's quick-access button and trip widget over other apps. */
export type OverlayModule = {
  start: (accessToken: string, userId: string, quickAccess: boolean, tripWidget: boolean) => Promise<void>;
  stop: () => Promise<void>;
  getStatus: () => Promise<OverlayStatus>;
  /** What the driver asked for by a tap on the overlay, handed out once. */
  consumeNavigation: () => Promise<string | null | undefined>;
  openOverlaySettings: () => Promise<void>;
  openNotificationSettings: () => Promise<void>;
};

export const overlay: OverlayModule | null = requireOptionalNativeModule<OverlayModule>('VuroPhase7Overlay');
