/** Where the driver asked to go from outside the app, or from its menu. A new `nonce` is a new wish, also for the same place. */
export type Phase7Navigation = { kind: 'home' | 'requests' | 'trip' | 'help'; nonce: number };
