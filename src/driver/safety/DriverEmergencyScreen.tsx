import { useEffect, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { useForeground } from '../../core/useForeground';
import { onPositionReport } from '../../device/driverBackground';
import { Layer } from '../../ui/layers/Layer';
import { createDriverCases } from '../support/driverCases';
import { EmergencyPages, titles } from './EmergencyPages';
import { unsentText } from './EmergencySupport';
import { keepDriver, readHelpContacts } from './helpContacts';
import { createPanicAlert } from './panicAlert';
import { unsentWords } from './unsentWords';
import { createWhereabouts } from './whereabouts';

type Props = {
  api: ApiClient;
  visible: boolean;
  /** The service has ended the driver's session. They may sign in again while this page is open. */
  signedOut?: boolean;
  /** The ride that its driver is on, whether they are signed in or not. */
  ride?: string | null;
  onClose: () => void;
  onAddContact: () => void;
};

/** A driver's way to help. It is in the first script and moves nothing, so that it shows at once after the tap. */
export function DriverEmergencyScreen({ api, visible, signedOut, ride, onClose, onAddContact }: Props) {
  const [place] = useState(createWhereabouts);
  // An alert outlives its page, and so does a message to the safety team: both go on until they have arrived.
  const [panic] = useState(() => createPanicAlert(api, place));
  const [desk] = useState(() => createDriverCases(api, { topic: 'SAFETY_CONCERN', store: unsentWords(api) }));
  const [goOn] = useState(() => (how?: { leaving: boolean }) => {
    panic.goOn(how);
    desk.help.goOn(how);
  });
  useEffect(
    () => () => {
      panic.end();
      desk.stop();
    },
    [panic, desk],
  );
  useEffect(() => {
    if (signedOut) return desk.stop();
    void panic.resume();
    void desk.resume();
  }, [signedOut, panic, desk]);
  useForeground(
    () => undefined,
    () => goOn({ leaving: true }),
  );
  useEffect(() => onPositionReport(() => goOn()), [goOn]);

  // While the message may be lost, the driver reads so after the ride: the rider may look on.
  const say = useOutcome(titles.support, { open: visible });
  const unsent = useSyncExternalStore(desk.subscribe, () => unsentText(desk.get()));
  useEffect(() => {
    if (!visible) say(unsent, { failed: unsent !== '' });
  }, [say, visible, unsent]);

  // Remembered, since the session may end while help is still needed.
  const [userId] = useState(() => api.session?.user.id ?? '');
  // Read at every start, so that the phone has the contacts on the day without a connection.
  useEffect(() => {
    if (!userId) return;
    keepDriver(userId).catch(() => undefined);
    readHelpContacts(api).catch(() => undefined);
  }, [api, userId]);

  return (
    <Layer level="emergency" kind="plain" open={visible} label="Emergency" onClose={onClose}>
      <EmergencyPages {...{ api, userId, ride, signedOut, place, panic, desk, onClose, onAddContact }} />
    </Layer>
  );
}
