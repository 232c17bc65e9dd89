import { createBus } from './bus';

const bus = createBus();

/** Makes every poll on a visible screen run at once. */
export const requestScreenRefresh = () => bus.tell();
export const onScreenRefresh = bus.subscribe;
