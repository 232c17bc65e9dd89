import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { within } from '../../core/within';
import { loadDriverDuty } from '../../device/driverDuty';
import { writeEmail, writeMessage } from '../../platform/links';
import { type HelpContact, readHelpContacts, recallHelpContacts } from './helpContacts';
import type { Place, Whereabouts } from './whereabouts';

/** Whoever gets the message may drive to the place in it, so an older one is left out. */
const recent = 300_000;

type Props = {
  api: ApiClient;
  userId: string;
  /** The ride that the phone knows of. The backend's duty record leaves out shared rides, and needs a sign-in. */
  ride: string | null | undefined;
  place: Whereabouts;
  onMessage: (text: string) => void;
};

/** The people to whom a driver can write in an emergency, without a line too. */
export function useHelpContacts({ api, userId, ride, place, onMessage }: Props) {
  const [contacts, setContacts] = useState<readonly HelpContact[] | null>(null);
  const [loading, setLoading] = useState(false);
  const { busy: writing, run } = useAction();
  const newest = useNewest();

  const load = async () => {
    const still = newest.begin();
    setLoading(true);
    const kept = await recallHelpContacts(userId);
    if (still() && kept.length > 0) setContacts(kept);
    const read = await readHelpContacts(api).catch(() => null);
    if (!still()) return;
    if (read) setContacts(read);
    else if (kept.length === 0 && !contacts) onMessage('Could not load trusted contacts. Try again.');
    setLoading(false);
  };

  const write = ({ phone, email }: HelpContact, by: 'sms' | 'email') =>
    run(async () => {
      // A bad line may keep the trip's number from the message, but not the message from its reader.
      const [duty] = await Promise.all([
        within(
          2000,
          loadDriverDuty(api).catch(() => null),
          () => null,
        ),
        within(2000, place.look(), () => undefined),
      ]);
      const text = helpMessage(duty?.duty?.active_job_id ?? ride, place.get(recent));
      const opened =
        by === 'sms'
          ? writeMessage(phone ?? '', text)
          : writeEmail(email ?? '', 'Emergency help requested', text);
      // Not waited for: some phones never say whether it opened.
      void opened.then(
        () =>
          onMessage('Your messaging app opened. This contact is alerted only if you send the message there.'),
        () => onMessage('Could not open a messaging app. Call your contact directly.'),
      );
    });

  return { contacts, loading, writing, load, onWrite: write };
}

const helpMessage = (tripId: string | null | undefined, place: Place | null) =>
  [
    'I need help. This is an emergency message from my VURO Driver app.',
    ...(tripId ? [`Active trip: ${tripId}`] : []),
    place
      ? `My recent location: https://maps.google.com/?q=${place.lat},${place.lng}`
      : 'My location is unavailable.',
    'Please contact me.',
  ].join('\n');
