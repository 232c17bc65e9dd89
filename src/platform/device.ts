import { isRunningInExpoGo } from 'expo';

/** The toolkit's general client from the app store runs the screens, but has none of this app's own services. */
export const inGeneralClient: boolean = isRunningInExpoGo();
