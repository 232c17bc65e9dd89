/** Where the driver asked to go from outside the app. A new `nonce` is a new wish, also for the same place. */
export type Phase7Navigation = { kind: 'home' | 'requests' | 'trip'; nonce: number };
