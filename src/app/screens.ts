import { appRole } from '../core/build';
import { onDemand } from '../ui/onDemand';

const riderHome = async () => (await import('./riderShell/RiderScreen')).RiderScreen;
const driverHome = async () => (await import('./driverShell/DriverScreen')).DriverScreen;

/** Fetches the home while the account is checked: it is asked for as soon as that is done. */
export function loadHome() {
  const load: () => Promise<unknown> = appRole === 'rider' ? riderHome : driverHome;
  load().catch(() => undefined);
}

/** Everything that loads only when it is first shown. Sign-in, covers and the emergency screen are always there. */
export const screens = {
  RiderScreen: onDemand(riderHome),
  SecureProfileScreen: onDemand(
    async () => (await import('../rider/security/SecureProfileScreen')).SecureProfileScreen,
  ),
  RiderVerificationSheet: onDemand(
    async () => (await import('../rider/security/RiderVerificationSheet')).RiderVerificationSheet,
  ),
  PayfastSandbox: onDemand(async () => (await import('../rider/payments/PayfastSandbox')).PayfastSandbox),
  SavedPlaces: onDemand(async () => (await import('../maps/SavedPlaces')).SavedPlaces),
  TrustedContacts: onDemand(async () => (await import('../rider/account/TrustedContacts')).TrustedContacts),
  RiderGenderDeclaration: onDemand(
    async () => (await import('../rider/account/RiderGenderDeclaration')).RiderGenderDeclaration,
  ),
  RiderHelp: onDemand(async () => (await import('./account/RiderHelp')).RiderHelp),

  DriverScreen: onDemand(driverHome),
  DriverHamburgerMenu: onDemand(
    async () => (await import('../driver/menu/DriverHamburgerMenu')).DriverHamburgerMenu,
  ),
  DriverOnboardingScreen: onDemand(
    async () => (await import('../driver/onboarding/DriverOnboardingScreen')).DriverOnboardingScreen,
  ),
  DriverPortalDashboard: onDemand(
    async () => (await import('../driver/portal/DriverPortalDashboard')).DriverPortalDashboard,
  ),
  DriverPortalAccount: onDemand(
    async () => (await import('../driver/portal/account/DriverPortalAccount')).DriverPortalAccount,
  ),
  DriverPortalDocuments: onDemand(
    async () => (await import('../driver/portal/documents/DriverPortalDocuments')).DriverPortalDocuments,
  ),
  DriverPortalCompliance: onDemand(
    async () => (await import('../driver/portal/documents/DriverPortalCompliance')).DriverPortalCompliance,
  ),
  DriverGuidesCentre: onDemand(
    async () => (await import('../driver/portal/guides/DriverGuidesCentre')).DriverGuidesCentre,
  ),
  DriverVehiclesPhase: onDemand(
    async () => (await import('../driver/vehicles/DriverVehicles')).DriverVehiclesPhase,
  ),
  DriverMenuBilling: onDemand(
    async () => (await import('../driver/membership/DriverMenuBilling')).DriverMenuBilling,
  ),
  DriverSafetyPhase5: onDemand(
    async () => (await import('../driver/safety/DriverSafetyHub')).DriverSafetyPhase5,
  ),
  DriverPhase7Settings: onDemand(
    async () => (await import('../driver/settings/DriverSettings')).DriverPhase7Settings,
  ),
  DriverPhase7Permissions: onDemand(
    async () => (await import('../driver/settings/DriverPermissions')).DriverPhase7Permissions,
  ),
  DriverPhase7NotificationsScreen: onDemand(
    async () => (await import('../driver/inbox/DriverNotifications')).DriverPhase7NotificationsScreen,
  ),
  DriverPhase7NotificationSettings: onDemand(
    async () =>
      (await import('../driver/settings/DriverNotificationSettings')).DriverPhase7NotificationSettings,
  ),
  DriverPhase8Communication: onDemand(
    async () => (await import('../driver/settings/DriverCommunication')).DriverPhase8Communication,
  ),
  DriverPhase8Marketing: onDemand(
    async () => (await import('../driver/settings/DriverMarketing')).DriverPhase8Marketing,
  ),
  DriverPhase8Tracking: onDemand(
    async () => (await import('../driver/settings/DriverTracking')).DriverPhase8Tracking,
  ),
  DriverPhase8Password: onDemand(
    async () => (await import('../driver/settings/DriverPassword')).DriverPhase8Password,
  ),
  DriverPhase8Device: onDemand(
    async () => (await import('../driver/settings/DriverDevice')).DriverPhase8Device,
  ),
  DriverLegalContent: onDemand(
    async () => (await import('../driver/settings/DriverLegalContent')).DriverLegalContent,
  ),
  DriverAboutPhase10: onDemand(
    async () => (await import('../driver/settings/DriverAbout')).DriverAboutPhase10,
  ),
};
