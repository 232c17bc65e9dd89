import { onNoticeArrival, onNoticeTap, onPushTokenChange } from '../platform/notifications';
import { onForeground } from './foreground';
import { noticeArrived, noticeTapped } from './noticeMemory';
import { followPermission, registerSavedNotifications, supportsPush } from './pushRegistration';

/**
 * Follows notifications and keeps the phone registered until the returned function is called. `onProblem` hears what
 * is wrong with the registration, and an empty text once nothing is.
 */
export function listenForNotifications(onProblem: (text: string) => void): () => void {
  if (!supportsPush) return () => {};
  const mended = () => onProblem('');
  const register = () =>
    followPermission()
      .then(() => registerSavedNotifications())
      .then(mended, () => onProblem('Reconnect to finish notification registration.'));
  const registerAnew = () =>
    registerSavedNotifications(true).then(mended, () =>
      onProblem('Notification registration needs attention.'),
    );
  const timer = setInterval(() => registerSavedNotifications().then(mended, () => {}), 1_800_000);
  const removers = [
    onNoticeArrival(noticeArrived),
    onNoticeTap(noticeTapped),
    onPushTokenChange(registerAnew),
    onForeground(register),
    () => clearInterval(timer),
  ];
  void register();
  return () => {
    for (const remove of removers) remove();
  };
}
