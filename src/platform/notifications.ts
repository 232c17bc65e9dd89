import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import { readSecure, writeSecure } from './secureStore';

/** What a notification carries for the app; nobody has checked it yet. */
export type NoticeData = unknown;

export type Channel = {
  id: string;
  name: string;
  description?: string;
  sound: string;
  /** It is heard on a silent phone too, as loud as its alarm clock. */
  alarm?: boolean;
  vibration: number[];
  /** Hidden on a locked screen, where the phone is set so, and without a badge. */
  discreet?: boolean;
};

export type LocalNotice = {
  id: string;
  channel: string;
  title: string;
  body: string;
  sound: string;
  urgent?: boolean;
  data: Record<string, string>;
};

/** Asked about each notification that arrives while the app is in the foreground. */
export function decidePresentation(
  shows: (data: NoticeData) => boolean,
  sounds: (data: NoticeData) => boolean,
) {
  Notifications.setNotificationHandler({
    async handleNotification({ request }) {
      const shown = shows(request.content.data);
      return {
        shouldShowBanner: shown,
        shouldShowList: shown,
        shouldPlaySound: shown && sounds(request.content.data),
        shouldSetBadge: false,
      };
    },
  });
}

/** Only Android sorts notifications into channels, and shows none without. */
export async function prepareChannel(channel: Channel): Promise<void> {
  if (Platform.OS !== 'android') return;
  await Notifications.setNotificationChannelAsync(channel.id, {
    name: channel.name,
    description: channel.description,
    importance: Notifications.AndroidImportance.HIGH,
    vibrationPattern: channel.vibration,
    lightColor: '#056BF6',
    sound: channel.sound,
    audioAttributes: channel.alarm
      ? {
          usage: Notifications.AndroidAudioUsage.ALARM,
          contentType: Notifications.AndroidAudioContentType.SONIFICATION,
        }
      : undefined,
    ...(channel.discreet && {
      lockscreenVisibility: Notifications.AndroidNotificationVisibility.PRIVATE,
      showBadge: false,
    }),
  });
}

/** The push project of a build that names none: phones have no other. */
export const ownPushProject: string | null = null;

export const pushToken = async (projectId: string): Promise<string> =>
  (await Notifications.getExpoPushTokenAsync({ projectId })).data;

/** Makes the phone's token worthless, for when the backend can't be told to forget it. */
export const dropPushToken = (): Promise<void> => Notifications.unregisterForNotificationsAsync();

export async function showNotice({ id, channel, urgent, ...content }: LocalNotice): Promise<void> {
  await Notifications.scheduleNotificationAsync({
    identifier: id,
    content: {
      ...content,
      priority: urgent ? Notifications.AndroidNotificationPriority.HIGH : undefined,
      interruptionLevel: urgent ? 'timeSensitive' : undefined,
    },
    // Only Android's triggers name a channel; none means at once.
    trigger: Platform.OS === 'android' ? { channelId: channel } : null,
  });
}

export const clearNotices = (): Promise<void> => Notifications.dismissAllNotificationsAsync();

/** Takes back the notices whose data fits, also those that the phone showed while the app was closed. */
export async function withdrawNotices(which: (data: NoticeData) => boolean): Promise<void> {
  for (const { request } of await Notifications.getPresentedNotificationsAsync()) {
    if (which(request.content.data)) await Notifications.dismissNotificationAsync(request.identifier);
  }
}

type Listen<Value> = (listener: (value: Value) => void) => () => void;

export const onNoticeArrival: Listen<NoticeData> = (listener) => {
  const subscription = Notifications.addNotificationReceivedListener(({ request }) =>
    listener(request.content.data),
  );
  return () => subscription.remove();
};

const lastTapKey = 'vuro.notices.tapped.v1';

/** A tapped notification, the one that started the app included. Each is told once, also over a restart. */
export const onNoticeTap: Listen<NoticeData> = (listener) => {
  const take = ({ notification: { date, request } }: Notifications.NotificationResponse) => {
    Notifications.clearLastNotificationResponse();
    writeSecure(lastTapKey, `${request.identifier} ${date}`).catch(() => undefined);
    listener(request.content.data);
  };
  // Android may tell of an old tap at later starts.
  const takeFirst = async (response: Notifications.NotificationResponse) => {
    const { date, request } = response.notification;
    const last = await readSecure(lastTapKey).catch(() => null);
    if (last !== `${request.identifier} ${date}`) take(response);
  };
  const subscription = Notifications.addNotificationResponseReceivedListener(take);
  try {
    const started = Notifications.getLastNotificationResponse();
    if (started) void takeFirst(started);
  } catch {
    // If the phone can't tell of the tap, the app opens as if by its icon.
  }
  return () => subscription.remove();
};

export const onPushTokenChange: Listen<void> = (listener) => {
  const subscription = Notifications.addPushTokenListener(() => listener());
  return () => subscription.remove();
};
