import { onNoticeArrival, onNoticeTap, onPushTokenChange } from '../platform/notifications';
import { onForeground } from './foreground';
import { noticeArrived, noticeTapped } from './noticeMemory';
import { registerSavedNotifications, supportsPush } from './pushRegistration';

/** Follows notifications and keeps the phone registered until the returned function is called. */
export function listenForNotifications(onProblem: (text: string) => void): () => void {
  if (!supportsPush) return () => {};
  const register = () =>
    registerSavedNotifications().catch(() => onProblem('Reconnect to finish notification registration.'));
  const registerAnew = () =>
    registerSavedNotifications(true).catch(() => onProblem('Notification registration needs attention.'));
  const timer = setInterval(() => registerSavedNotifications().catch(() => {}), 1_800_000);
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
