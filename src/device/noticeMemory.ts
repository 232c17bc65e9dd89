import { appApi, appRole } from '../core/build';
import { approvalNoticeId, queueApprovalMessage } from '../core/records/approval';
import { requestScreenRefresh } from '../core/screenRefresh';
import { inGeneralClient } from '../platform/device';
import { decidePresentation } from '../platform/notifications';
import { inForeground } from './foreground';
import { offerKey, readNotice, recentSet } from './notice';

/** Offers that the driver saw as a banner or tapped. */
export const seenOffers = recentSet(200);
/** Offers that this phone announced by itself. */
export const announcedOffers = recentSet(200);
const shownEvents = recentSet(100);
const refreshedEvents = recentSet(100);

export function forgetNotices() {
  for (const memory of [seenOffers, announcedOffers, shownEvents, refreshedEvents]) memory.clear();
}

const current = (data: unknown) => readNotice(data, appRole, appApi.session?.user.id);

/** Whether a notification that arrives while the app is open shows a banner: each event and each offer once. */
export function showsBanner(data: unknown): boolean {
  // The open app tells of an approval itself.
  if (appRole === 'rider' && inForeground() && approvalNoticeId(data, appApi.session?.user.id)) return false;
  const notice = current(data);
  if (!notice || shownEvents.has(notice.event_id)) return false;
  const offer = offerKey(notice);
  if (offer && !seenOffers.add(offer)) return false;
  return shownEvents.add(notice.event_id);
}

export function noticeArrived(data: unknown) {
  const notice = current(data);
  if (notice && refreshedEvents.add(notice.event_id)) requestScreenRefresh();
}

/** A tap opens no page: the app comes to the front and shows the current ride or offer. */
export function noticeTapped(data: unknown) {
  if (appRole === 'rider') queueApprovalMessage(data, appApi.session?.user.id);
  const notice = current(data);
  const offer = notice && offerKey(notice);
  if (offer) seenOffers.add(offer);
  noticeArrived(data);
}

/** The open app rings for an offer itself. */
const sounds = (data: unknown) => current(data)?.offer_id === undefined;

if (!inGeneralClient) decidePresentation(showsBanner, sounds);
