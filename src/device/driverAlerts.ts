import { beginAct } from '../core/act';
import { appApi, appRole } from '../core/build';
import { serviceNow } from '../core/serviceTime';
import { showNotice, withdrawNotices } from '../platform/notifications';
import { inForeground } from './foreground';
import { announcedOffers, seenOffers } from './noticeMemory';
import { alertsWanted, notificationsAllowed, prepareChannels, supportsPush } from './pushRegistration';

const canAnnounce = () => appRole === 'driver' && supportsPush && inForeground();

/** Rings for an offer that the open app found before a push told of it. */
export async function announceDriverOffer(offer: {
  id: string;
  job_id: string;
  expires_at: string;
}): Promise<void> {
  const act = beginAct(appApi);
  const { userId } = act;
  const key = `${userId}:${offer.id}`;
  const stillNews = () =>
    act.isCurrent() &&
    Date.parse(offer.expires_at) > serviceNow() &&
    !seenOffers.has(key) &&
    !announcedOffers.has(key);

  if (!canAnnounce() || !stillNews() || !(await alertsWanted(userId))) return;
  await prepareChannels();
  if (!stillNews()) return;
  announcedOffers.add(key);
  try {
    await showNotice({
      id: `vuro-offer-${offer.id}`,
      channel: 'vuro-driver-offers-v344',
      title: 'Incoming VURO ride',
      body: 'Open Driver to accept or decline the current request.',
      sound: 'vuro_offer.wav',
      urgent: true,
      data: {
        event_id: offer.id,
        user_id: userId,
        app_role: 'driver',
        offer_id: offer.id,
        job_id: offer.job_id,
        expires_at: offer.expires_at,
      },
    });
  } catch (error) {
    announcedOffers.delete(key);
    throw error;
  }
}

/** Leaves only those offers on the phone's list of notices that can still be answered. */
export async function clearHandledOffers(answerable: readonly string[]): Promise<void> {
  if (!canAnnounce()) return;
  await withdrawNotices((data) => {
    const { offer_id } = Object(data);
    return typeof offer_id === 'string' && !answerable.includes(offer_id);
  });
}

export async function announceAutoAcceptedTrip(jobId: string): Promise<void> {
  const act = beginAct(appApi);
  if (!canAnnounce() || !(await notificationsAllowed())) return;
  await prepareChannels();
  if (!act.isCurrent()) return;
  await showNotice({
    id: `vuro-automatic-accept-${jobId}`,
    channel: 'vuro-rides',
    title: 'Trip accepted automatically',
    body: 'Your pickup details are ready.',
    sound: 'default',
    data: {
      event_id: jobId,
      user_id: act.userId,
      app_role: 'driver',
      job_id: jobId,
      expires_at: new Date(serviceNow() + 3_600_000).toISOString(),
    },
  });
}
