import { createBus } from '../core/bus';
import { onNoticeArrival, onNoticeTap, onPushTokenChange } from '../platform/notifications';
import { onForeground } from './foreground';
import { noticeArrived, noticeTapped } from './noticeMemory';
import { followPermission, registerSavedNotifications, supportsPush } from './pushRegistration';

const problems = createBus<string>();
let problem = '';
const onProblem = (text: string) => {
  problem = text;
  problems.tell(text);
};

/** Tells what is wrong with the phone's registration, and an empty text whenever it is found in order. */
export function followRegistration(listener: (problem: string) => void): () => void {
  if (problem) listener(problem);
  return problems.subscribe(listener);
}

/** Follows notifications and keeps the phone registered until the returned function is called. */
export function listenForNotifications(): () => void {
  if (!supportsPush) return () => {};
  const mended = () => onProblem('');
  const register = () =>
    followPermission()
      .then(() => registerSavedNotifications())
      .then(mended, () => onProblem('Reconnect to finish notification registration.'));
  const registerAnew = () =>
    registerSavedNotifications({ force: true }).then(mended, () =>
      onProblem('Notification registration needs attention.'),
    );
  const timer = setInterval(() => registerSavedNotifications().then(mended, () => {}), 1_800_000);
  const removers = [
    onNoticeArrival(noticeArrived),
    onNoticeTap(noticeTapped),
    onPushTokenChange(registerAnew),
    onForeground(register),
    () => clearInterval(timer),
    // Whoever signs in next reads nothing of this person's problem.
    mended,
  ];
  void register();
  return () => {
    for (const remove of removers) remove();
  };
}
