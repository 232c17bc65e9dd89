/*
 * Joins the rider's access list, request draft, confirmed recipient and the command under way into
 * the state and handlers of one page. A request goes from the draft or a scanned code through
 * resolveRecipient to the review, where onSend hands it to change.run; a cancellation starts from
 * a selected record instead. Draft and pending command are restored on opening, and sending waits
 * until both are read. Answers are checked against their command before `accepted` updates the
 * list, and onDone or, on the code page, onBack finishes the command.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { Stage } from '../../core/sending/command';
import { sentOnce } from '../../core/sending/sentOnce';
import { useCommand } from '../../core/sending/useCommand';
import { serviceNow } from '../../core/serviceTime';
import { useClockValue } from '../../core/useClock';
import { useForeground } from '../../core/useForeground';
import { useLineBack } from '../../core/useLineBack';
import { randomUUID } from '../../platform/crypto';
import { accessCurrent } from './sharedAccess';
import type { SharedPermission } from './sharedPermissions';
import {
  cleanSharedResult,
  type SharedCommand,
  type SharedPort,
  type SharedResult,
  type SharedStore,
  sharedAccessStore,
} from './sharedRequest';
import { normaliseSharedTarget, parseBusinessInvite, type SharedDraft } from './sharedTarget';
import { useRecipient } from './useRecipient';
import { useSharedDraft } from './useSharedDraft';
import { timeSince, useSharedList } from './useSharedList';

/**
 * Without a port nothing can be sent or checked; without a store the owner's own one on this phone
 * is used.
 */
export type SharedAccessHost = {
  owner: string;
  visible: boolean;
  onClose: () => void;
  port?: SharedPort;
  store?: SharedStore;
};

/**
 * The step that was asked for. The page shown can differ from it: see `page` below.
 */
type Step = 'list' | 'form' | 'review' | 'scan' | 'details' | 'cancel' | 'qr' | 'info' | 'operation';

/**
 * Used after a failed send as well as a failed check: in both cases the service may have the
 * command, so the rider must not start over.
 */
const unconfirmed =
  'Couldn’t confirm this request. Keep the saved request and check its status before submitting again.';
const failures: Readonly<Record<Stage, string>> = {
  restore: '',
  save: 'Couldn’t save the request safely. Nothing was submitted.',
  send: unconfirmed,
  check: unconfirmed,
  clear: 'The saved request result could not be cleared. Keep it saved and try again.',
};

/** What the rider reads when the phone can't read or save their requests: then nothing is sent. */
const unreadable =
  'Saved request information could not be read. Reopen Wallet before sending or cancelling access requests.';
const storeErrors = {
  unread: '',
  kept: '',
  unreadable,
  lost: 'Your request draft could not be saved safely. Reopen Wallet before submitting.',
};

/** The access that others gave the rider, the request for more, and the one change that is under way. */
export function useSharedAccess({ owner, visible, onClose, port, store }: SharedAccessHost) {
  const saved = store ?? sharedAccessStore(owner);
  const list = useSharedList(owner, port);
  const [step, setStep] = useState<Step>('list');
  const [selectedId, setSelectedId] = useState('');
  const [info, setInfo] = useState<SharedPermission>('BOOK_NOW');
  const [error, setError] = useState('');
  const { draft, ...form } = useSharedDraft(saved, visible);
  const recipient = useRecipient(owner, port);
  const { invitation, review, live } = recipient;
  // When this phone heard the answer with the code. Together with the answer's serverTime it tells
  // the service's time later on.
  const [codeHeard, setCodeHeard] = useState(0);

  // A command waits for the draft's writes before it is saved, and isn't saved if they fail.
  // Clearing with null doesn't wait.
  const inOrder = {
    pending: () => saved.pending(),
    async savePending(command: SharedCommand | null) {
      if (command) await form.written();
      await saved.savePending(command);
    },
  };
  const change = useCommand<SharedCommand, SharedResult>({
    owner,
    ...sentOnce<SharedCommand, SharedResult>(
      inOrder,
      (answer, command) => answer.requestId === command.requestId,
      port && {
        // An answer that doesn't fit the command makes this fail, so it can't pass for an outcome.
        send: async (command) => cleanSharedResult(await port.submit(command), command),
        async status(command) {
          const answer = await port.status(command);
          // Null means that the service has nothing to report yet, and is passed on unchecked.
          return answer && cleanSharedResult(answer, command);
        },
        read: () => port.read(),
      },
    ),
    // CONFIRMED and REJECTED are both held, so that the rider can read the outcome before
    // finishing.
    verdict: ({ status }) => (status === 'PENDING' ? 'open' : 'hold'),
    restored(command) {
      if (command) setStep('operation');
    },
    accepted({ status, record, qr }) {
      setError('');
      if (qr) setCodeHeard(serviceNow());
      // The outcome is still open, so there is no record to learn and no reason to read the list.
      if (status === 'PENDING') return;
      if (status === 'CONFIRMED' && record) list.learn(record);
      list.read();
    },
    cleared() {
      go('list');
      list.read();
    },
    missing: () => setError('This request change is not acknowledged yet. Keep it saved and check again.'),
    // Uses setStep because `go` would wipe the error that was just set.
    failed(stage) {
      setError(failures[stage]);
      // The phone couldn't delete the settled request. This page has a way back to the list all the same.
      if (stage === 'clear') setStep('operation');
    },
  });
  const { pending, result } = change;
  const busy = recipient.resolving || change.busy;
  // A blocked command outweighs the state of the draft, and either message is shown ahead of
  // `error`.
  const storeError = change.blocked ? unreadable : storeErrors[form.state];
  // Both the command and the draft must have been read; until then the page shows as loading.
  const restored = change.restored && form.state !== 'unread';

  function go(to: Step) {
    setError('');
    setStep(to);
  }

  const hasPort = Boolean(port);
  // Runs when the page becomes visible and when a port comes or goes while it is.
  const open = useEffectEvent(() => {
    list.read();
    void form.restore();
    void change.restore({ ask: hasPort });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another service begins anew
  useEffect(() => {
    if (visible) open();
  }, [visible, hasPort]);
  useForeground(() => {
    if (!visible) return;
    list.read();
    if (hasPort && pending) void change.check();
  });

  const readAgain = useEffectEvent(() => list.read({ quiet: true }));
  // On these pages the list is read again before it runs out, so that nobody has to hurry.
  const renews = visible && list.due && ['review', 'cancel', 'scan'].includes(step);
  useEffect(() => {
    if (renews) readAgain();
  }, [renews]);
  useLineBack(() => {
    if (visible && list.state === 'error') list.read({ quiet: true });
  });

  const may = list.snapshot?.capabilities;
  // Sending needs a list that is still fresh, the service's leave to make requests, and a store
  // that works.
  const connected = list.fresh && may?.requests === true && restored && !storeError;
  const idle = connected && !pending && !busy;
  // A confirmed invitation comes before what was typed. onChange forgets it, so typing brings the
  // draft back.
  const target = invitation?.target ?? normaliseSharedTarget(draft);
  // Looked up in the newest list, so its state and revision follow each read; undefined once the
  // record is gone.
  const selected = list.snapshot?.records.find(({ id }) => id === selectedId);
  const code = result?.qr;
  // Takes the later of the two times, so the code isn't shown as valid for too long. If it ends at
  // 08:10 and the times come to 08:03 and 08:05:30, 4.5 minutes are left and 5 are shown. Zero
  // appears only when no time is left.
  const codeMinutes = useClockValue((now) => {
    if (!code) return 0;
    // Asked for again, the code's answer still tells when it was made; the list's time may be newer.
    const times = [{ serverTime: code.serverTime, heard: codeHeard }, ...(list.said ? [list.said] : [])];
    const left = Date.parse(code.expiresAt) - Math.max(...times.map((said) => timeSince(said, now)));
    return Math.max(0, Math.ceil(left / 60_000));
  });
  // The list may have been read again since the review, so the leave to make codes is checked once
  // more.
  const canSend = idle && live && !(review?.qr && !may?.qr);
  const canCancel = idle && selected?.state === 'PENDING';

  // `asked` is passed in after a scan, because the invitation enters the state only once the
  // recipient is confirmed.
  async function resolveRecipient({ qr = false, asked = target } = {}) {
    if (busy || pending) return;
    const { permissions } = draft;
    if (!port || !connected) return setError('Access requests are not available. Your details are kept.');
    if (!asked || permissions.length === 0)
      return setError(
        'Enter a valid business email or phone number and choose the requested access before continuing.',
      );
    if (qr && !may?.qr) return setError('Request QR generation is not available yet.');
    setError('');
    const isConfirmed = await recipient.confirm({ target: asked, permissions, qr });
    if (isConfirmed) setStep('review');
    // Null means that the rider has moved on meanwhile; then neither the page nor the error
    // changes.
    if (isConfirmed === false)
      setError(
        'The recipient could not be confirmed. Check the details or ask for a current business QR code. No request was sent.',
      );
  }

  // A change that the rider has confirmed shows at once. If it can't be saved, the review is back by itself.
  const isSending = (step === 'review' || step === 'cancel') && (change.busy || pending !== null);
  // Without its code the code page would be empty, so the operation page stands in for it.
  const page = isSending || (step === 'qr' && !code) ? 'operation' : step;

  return {
    ...list,
    state: restored ? list.state : ('loading' as const),
    page,
    error: storeError || error,
    draft,
    invitedBy: invitation?.from ?? '',
    review,
    live,
    selected,
    info,
    pending,
    result,
    busy,
    connected,
    // Refreshing is no help once the service has said that this rider can't ask for access.
    canRefresh: hasPort && !list.fresh && list.state !== 'unavailable',
    canReview: idle && target !== null && draft.permissions.length > 0,
    canSend,
    canCancel,
    canScan: connected && may?.scan === true,
    canCheck: hasPort && pending !== null && !change.blocked,
    codeMinutes,
    onOpen(id: string) {
      setSelectedId(id);
      go('details');
    },
    onCancel(id: string) {
      setSelectedId(id);
      go('cancel');
      // Read anew, so that the rider has time to think before the list is out of date.
      list.read({ quiet: true });
    },
    onRefresh() {
      setError('');
      list.read();
    },
    // One command at a time: while one is pending, this leads to it and not to a new form.
    onRequest: () => go(pending ? 'operation' : 'form'),
    onPending: () => go('operation'),
    // Also drops the review, which was confirmed for the details as they were before.
    onChange(part: Partial<SharedDraft>) {
      if (busy || pending) return;
      form.change(part);
      recipient.forget();
      setError('');
    },
    onClearQR: recipient.forget,
    onReview: () => void resolveRecipient(),
    onGenerate: () => void resolveRecipient({ qr: true }),
    onScan() {
      go('scan');
      // Finding the owner's phone takes longer than the list can be relied on.
      list.read({ quiet: true });
    },
    onCode(text: string) {
      const invite = parseBusinessInvite(text);
      if (invite) void resolveRecipient({ asked: invite });
      else
        setError(
          'This QR does not identify a Vuro business recipient. Use a current business QR, email or phone.',
        );
    },
    onSend() {
      if (!canSend || !review) return;
      // Sends what the service confirmed and the rider reviewed, not the draft.
      const { resolutionId, recipientLabel, permissions } = review.resolution;
      const kind = review.qr ? 'QR' : 'REQUEST';
      setError('');
      void change.run({
        requester: owner,
        requestId: randomUUID(),
        kind,
        resolutionId,
        recipientLabel,
        permissions,
      });
    },
    onConfirmCancel() {
      if (!canCancel || !selected) return;
      // The revision the rider saw goes along; cleanSharedResult accepts just a later one as proof
      // of the cancellation.
      const { id: accessId, revision: expectedRevision } = selected;
      setError('');
      void change.run({
        requester: owner,
        requestId: randomUUID(),
        kind: 'CANCEL',
        accessId,
        expectedRevision,
      });
    },
    onAction(permission: SharedPermission) {
      // Checked at the moment of the tap, since the access or the list may have run out while the
      // page was open.
      if (selected && accessCurrent(selected, list.fresh, list.now)) {
        setInfo(permission);
        return go('info');
      }
      setStep('list');
      setError('Refresh access before using this shared profile.');
    },
    onCheck: () => void change.check(),
    onDone() {
      // A code is shown first; the command is finished on leaving its page.
      if (code && page !== 'qr') go('qr');
      else void change.finish();
    },
    onBack() {
      recipient.stop();
      // A code is shown once: whoever leaves it has done with the request.
      if (page === 'qr') return void change.finish();
      // Goes by the page that is shown, not the step. Pages that `backs` doesn't name lead to the
      // list, and the list itself closes.
      go(backs[page] ?? 'list');
      if (page === 'list') onClose();
    },
  };
}

const backs: Partial<Record<Step, Step>> = { review: 'form', scan: 'form', info: 'details' };
