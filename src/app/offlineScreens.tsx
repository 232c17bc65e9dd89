import type { ApiClient } from '../core/apiClient';

export const DriverOfflineScreen = (_: { api: ApiClient; active: boolean }) => null;
export const RiderOfflineScreen = (_: { api: ApiClient; active: boolean; onRecovered?: () => void }) => null;
