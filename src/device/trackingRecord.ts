import * as v from 'valibot';
import { keepEqual } from '../core/keepEqual';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { createQueue } from '../core/queue';

const key = 'vuro.driver.background.v1';

const schema = v.object({
  /** The driver who allowed it. */
  userId: v.string(),
  enabled: v.boolean(),
  /** The duty session for which the running task reports. */
  sessionId: v.nullable(v.string()),
  /** When the last reported position was taken, by the service's time. */
  gpsAt: v.number(),
  error: v.string(),
});

export type DriverBackgroundState = v.InferOutput<typeof schema>;

// The task and the screens change the record side by side; in turn, neither undoes the other's change.
const inTurn = createQueue();

export const readTracking = (): Promise<DriverBackgroundState | null> => inTurn(read);

export const saveTracking = (state: DriverBackgroundState): Promise<void> => inTurn(() => write(state));

/** Changes the record as it stands by then; nothing is written without a record, or when nothing would change. */
export const changeTracking = (
  change: (state: DriverBackgroundState) => Partial<DriverBackgroundState> | undefined,
): Promise<void> =>
  inTurn(async () => {
    const state = await read();
    const changed = state && keepEqual(state, { ...state, ...change(state) });
    if (changed && changed !== state) await write(changed);
  });

async function read() {
  const saved = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), await readLocalValue(key));
  return saved.success ? saved.output : null;
}

/** Read and written with the screen locked. */
const write = (state: DriverBackgroundState) =>
  writeLocalValue(key, JSON.stringify(state), 'afterFirstUnlock');
