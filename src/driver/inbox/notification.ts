import * as v from 'valibot';
import { flag, listOf, text } from '../../core/answers';
import { dateZA } from '../../ui/formats/times';

const notificationSchema = v.looseObject({
  key: v.string(),
  category: text,
  title: text,
  body: text,
  read: flag,
  created_at: text,
  target_kind: text,
  /** A matter of safety that isn't settled yet. */
  safety_open: flag,
});
export type DriverNotification = v.InferOutput<typeof notificationSchema>;

export const notificationsAnswer = v.looseObject({
  items: listOf(notificationSchema),
  unread_count: v.unknown(),
});

const actions: { readonly [kind: string]: string | undefined } = {
  DOCUMENT: 'View Document',
  DOCUMENTS: 'View Document',
  VEHICLE: 'View Vehicle',
  ACCOUNT: 'View Account',
  PROFILE: 'View Account',
  MEMBERSHIP: 'View Payment',
  PAYMENT: 'View Payment',
  PAYOUT: 'View Payment',
  SAFETY: 'Open Check-In',
  DEZORUVOV: 'Open Check-In',
  TRIP: 'View Trip',
  SCHEDULED_RIDE: 'View Trip',
};
/** What the button of a notification says; nothing where it leads nowhere. */
export const actionOf = ({ target_kind }: DriverNotification) => actions[target_kind ?? ''];

const longest = 150;
export const shortBody = ({ body }: DriverNotification) =>
  !body || body.length <= longest ? (body ?? '') : `${body.slice(0, longest).trim()}…`;

/** By day, in the backend's order. */
export const byDay = (items: readonly DriverNotification[]) => [
  ...Map.groupBy(items, ({ created_at }) => dateZA(created_at)),
];
