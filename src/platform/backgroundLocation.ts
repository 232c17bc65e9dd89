import * as Location from 'expo-location';
import * as TaskManager from 'expo-task-manager';
import { AppState, Platform } from 'react-native';

export type Reading = {
  coords: {
    latitude: number;
    longitude: number;
    accuracy: number | null;
    heading: number | null;
    speed: number | null;
  };
  timestamp: number;
};

/** What the location service wakes the task with: new readings, or a failure of its own. */
export type Delivery = { readings: Reading[]; failed: boolean };

/** While the task runs, Android shows this notice. */
export type ServiceNotice = { title: string; body: string; color: string };

/** Call it as the app starts: the phone may start the app in the background, for this task alone. */
export function defineLocationTask(name: string, body: (delivery: Delivery) => Promise<void>) {
  if (TaskManager.isTaskDefined(name)) return;
  // An app that was never on the screen is ended with its task.
  let seen = AppState.currentState === 'active';
  AppState.addEventListener('change', (state) => {
    seen ||= state === 'active';
  });
  let running: Promise<void> | null = null;
  TaskManager.defineTask<{ locations?: Reading[] } | undefined>(name, async ({ data, error }) => {
    const earlier = running;
    const done = body({ readings: data?.locations ?? [], failed: Boolean(error) });
    // Timers run only during a task. If the last report is still under way, this task waits for it, so that its time
    // limit can end it.
    if (Platform.OS !== 'android' || !seen || earlier) return earlier ?? done;
    // Android 16 adds up how long tasks run in the background, and after half an hour a day no position comes any
    // more. The notice keeps the app alive without them.
    running = done
      .catch(() => undefined)
      .finally(() => {
        running = null;
      });
  });
}

export async function startLocationUpdates(name: string, { title, body, color }: ServiceNotice) {
  await Location.startLocationUpdatesAsync(name, {
    accuracy: Location.Accuracy.High,
    timeInterval: 15_000,
    distanceInterval: 0,
    deferredUpdatesInterval: 0,
    pausesUpdatesAutomatically: false,
    foregroundService: {
      notificationTitle: title,
      notificationBody: body,
      notificationColor: color,
      killServiceOnDestroy: false,
    },
  });
}

/** Does no harm when none run: phones refuse that, and a report and a sign-out may both stop them at once. */
export async function stopLocationUpdates(name: string): Promise<void> {
  try {
    await Location.stopLocationUpdatesAsync(name);
  } catch (error) {
    if (await locationUpdatesStarted(name)) throw error;
  }
}

export const locationUpdatesStarted = (name: string): Promise<boolean> =>
  Location.hasStartedLocationUpdatesAsync(name);
