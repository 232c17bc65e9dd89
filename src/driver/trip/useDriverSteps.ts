import { ApiError, isRefusal } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import { type Job, nextStop } from '../../core/records/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { reportPosition } from '../../trip/reportPosition';
import { stepError } from '../../trip/stepError';
import { completeRide, mayComplete, readFarePreview, stepPath, wentThrough } from './driverSteps';
import type { RideTrip } from './useRideTrip';

/** The driver's steps through a ride. The backend decides each; the ride as read afterwards shows what came of it. */
export function useDriverSteps(ride: RideTrip) {
  const { api, job, stops, detail, action, refresh, blocked } = ride;
  const stop = nextStop(stops);
  const ends = job.job_status === 'IN_PROGRESS' && !stop;
  const preview = usePolling(
    async () => (ends ? await readFarePreview(api, job.id) : null),
    // Once rider and driver have agreed to another route, the fare is another, too.
    JSON.stringify([job.id, job.job_status, stop?.id, stop?.stop_status, job.quoted_total_cents]),
    10_000,
  );
  const completable = usePollValue(preview, mayComplete);

  /** Gives whether the step was taken. */
  const take = async (step: () => Promise<unknown>): Promise<boolean> => {
    const taken = await action.run(async () => {
      const failure = await step().then(
        () => null,
        (error: unknown) => error,
      );
      const now = await refresh();
      if (failure && !wentThrough(failure, detail, now)) throw new Error(explainStep(failure, job));
      return true;
    });
    return taken === true;
  };
  const send = (step: string, body = {}) => api.request(stepPath(job.id, step), 'POST', body);
  /** For steps that depend on where the car is. */
  const sendFromHere = async (step: string) => {
    await reportPosition(api);
    await send(step);
  };
  const atStop = stop && `stops/${encodeURIComponent(stop.id)}`;

  return {
    stop,
    canComplete: !blocked && completable,
    /** What completing now would fix, in cents. */
    fare: preview.data?.final_total_cents,
    fareError: preview.error,
    setOut: () => take(() => send('en-route')),
    arrive: () => take(() => sendFromHere('arrived')),
    /** True once the backend has checked the PIN. If it never got there, the driver sends the same one again. */
    verifyPin: async (pin: string) => {
      let refused = false;
      const check = (error: unknown) => {
        refused = isRefusal(error);
        return explainPin(error);
      };
      return (await take(() => send('verify-pin', { pin }).catch(check))) || refused;
    },
    start: () => take(() => sendFromHere('start')),
    arriveAtStop: () => take(() => sendFromHere(`${atStop}/arrived`)),
    leaveStop: () => take(() => sendFromHere(`${atStop}/depart`)),
    complete: () => {
      // The fare that the driver saw as they slid: the preview may change before the ride is completed.
      const seen = preview.data;
      ride.expectCompletion();
      return take(() => completeRide(api, job.id, seen, preview.refresh));
    },
  };
}
export type DriverSteps = ReturnType<typeof useDriverSteps>;

/** The ride has been read again by now, and goes on being read: nobody has to refresh it before they try again. */
function explainStep(error: unknown, { job_status }: Job): string {
  if (error instanceof ApiError && error.code === 'CONNECTION_INTERRUPTED')
    return 'Connection interrupted. Check your signal, then try again.';
  return job_status === 'IN_PROGRESS' ? errorMessage(error) : stepError(error);
}

function explainPin(error: unknown): never {
  if (error instanceof ApiError && error.code.includes('PIN'))
    throw new Error('That PIN was not accepted. Ask the rider for the PIN that their app shows now.');
  throw error;
}
