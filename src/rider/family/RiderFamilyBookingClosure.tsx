import { useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useNewest } from '../../core/useNewest';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { PickupButton } from '../../ui/kits/pickupKit';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Layer } from '../../ui/layers/Layer';
import { FootedPage } from '../../ui/page/FootedPage';
import type { BookingBody } from './familyBooking';
import { type BookingStatus, checkFamilyBooking, closeFamilyBooking } from './familyOutcome';

type Props = {
  api: ApiClient;
  owner: string;
  body: BookingBody;
  disabled: boolean;
  /** A ride came of the request, or it is closed for good. */
  onResolved: (status: BookingStatus) => Promise<void>;
};

const undecided =
  'No completed request outcome is recorded yet. Keep the request saved, or confirm closing this uncreated request.';
const unconfirmed =
  'This outcome could not be confirmed. The saved request is kept. Check its status before continuing.';

/** After a lost answer: looks up whether a family's request became a ride, and can close it if it didn't. */
export function RiderFamilyBookingClosure({ api, owner, body, disabled, onResolved }: Props) {
  const [open, setOpen] = useState(false);
  const [busy, setBusy] = useState(false);
  const [message, setMessage] = useState('');
  const running = useRef(false);
  const newest = useNewest();

  async function run(ask: typeof checkFamilyBooking) {
    if (running.current || disabled || api.session?.user.id !== owner) return;
    running.current = true;
    const still = newest.begin();
    setBusy(true);
    setMessage('');
    let text = '';
    try {
      const status = await ask(api, owner, body);
      if (status.found || status.closed) await onResolved(status);
      else text = undecided;
    } catch {
      text = unconfirmed;
    }
    running.current = false;
    if (!still()) return;
    setBusy(false);
    setMessage(text);
    if (!text) setOpen(false);
  }

  return (
    <>
      <PickupButton
        title="Review closing the saved Family request"
        disabled={disabled || busy}
        onPress={() => {
          setMessage('');
          setOpen(true);
        }}
      />
      <Layer open={open} label="Close saved request?" onClose={() => busy || setOpen(false)}>
        <ClosureView
          busy={busy || disabled}
          message={message}
          onConfirm={() => void run(closeFamilyBooking)}
          onCheck={() => void run(checkFamilyBooking)}
          onKeep={() => busy || setOpen(false)}
        />
      </Layer>
    </>
  );
}

type ViewProps = {
  busy: boolean;
  message: string;
  onConfirm: () => void;
  onCheck: () => void;
  onKeep: () => void;
};
export const ClosureView = ({ busy, message, onConfirm, onCheck, onKeep }: ViewProps) => (
  <FootedPage
    readOnly
    top={
      <RiderMenuHeader title="Close saved request?" backLabel="Keep saved Family request" onBack={onKeep} />
    }
    footer={
      <>
        <ErrorNotice message={message} />
        <Button
          danger
          title="Confirm close uncreated Family request"
          disabled={busy}
          final
          onPress={onConfirm}
        />
        <Button secondary title="Check saved Family booking" disabled={busy} onPress={onCheck} />
        <Button secondary title="Keep saved request" disabled={busy} onPress={onKeep} />
      </>
    }
  >
    <Txt as="heading" header>
      Check before starting another request
    </Txt>
    <Txt>
      If a ride already exists, it will open. This action does not cancel an existing ride, change its fare or
      affect the driver.
    </Txt>
    <Txt>
      If no ride was created, confirmation permanently closes this saved Family request. A delayed retry
      cannot create it later. You will need a fresh estimate before requesting again.
    </Txt>
    <Notice icon="info" text="Closing and request checks do not collect money or request another driver." />
  </FootedPage>
);
