/*
 * Checks the way of a request from what the rider typed or scanned to the service's answer and the
 * saved command. The valid target, resolution, request and answer are built once, and the cases
 * spread a change over them to show which difference is refused. The last test uses a fake store
 * to look at what is kept on the phone.
 */
import { fakeStore } from '../../core/fakeStore';
import type { SharedAccess } from './sharedAccess';
import {
  cleanSharedResolution,
  cleanSharedResult,
  type SharedCommand,
  sharedAccessStore,
} from './sharedRequest';
import { emptySharedDraft, normaliseSharedTarget, parseBusinessInvite } from './sharedTarget';

// Spaces, brackets and hyphens are dropped first. Then a leading 0 becomes +27 if nine digits
// follow and the first of them isn't 0: 0821234567 passes, while 0021234567 and 082123456 stay
// without a plus and are refused.
test.each([
  ['EMAIL', ' Office@Example.COM ', 'office@example.com'],
  ['EMAIL', 'office@example', null],
  ['EMAIL', 'a@b@example.com', null],
  ['PHONE', '+27 82 123 4567', '+27821234567'],
  ['PHONE', '(082) 123-4567', '+27821234567'],
  ['PHONE', '002 123 4567', null],
  ['PHONE', '082 123 456', null],
  ['PHONE', '+44 7700 900123', '+447700900123'],
] as const)('by %s “%s” names %s', (method, typed, value) => {
  // The text goes into both fields, so the method alone decides which one is read.
  const draft = { ...emptySharedDraft(), method, email: typed, phone: typed };
  expect(normaliseSharedTarget(draft)).toEqual(value && { method, value });
});

/**
 * Twenty characters is the shortest token that passes, so the case with nineteen sits just below
 * the limit.
 */
const invite = (change: object) =>
  JSON.stringify({ type: 'VURO_BUSINESS_ACCESS_INVITE', v: 1, token: 'x'.repeat(20), ...change });
test.each([
  ['an invitation', invite({ from: 'Karoo Solar' }), true],
  ['another purpose', invite({ type: 'VURO_BUSINESS_ACCESS_REQUEST' }), false],
  ['another version', invite({ v: '1' }), false],
  ['a short token', invite({ token: 'x'.repeat(19) }), false],
  ['an odd token', invite({ token: `${'x'.repeat(20)}=` }), false],
  ['a long text', invite({ from: 'x'.repeat(2048) }), false],
  ['a web address', 'https://example.com', false],
])('a scanned code: %s', (_, scanned, isInvite) => {
  // Of an accepted code just the token is kept; the name in `from` is dropped.
  expect(parseBusinessInvite(scanned)).toEqual(isInvite ? { method: 'QR', value: 'x'.repeat(20) } : null);
});

const times = { serverTime: '2027-01-15T08:00:00Z', expiresAt: '2027-01-15T08:10:00Z' };
const target = { method: 'EMAIL', value: 'office@example.com' } as const;
const resolution = {
  requester: 'u1',
  resolutionId: 'r1',
  target,
  recipientLabel: 'Somebody Else',
  permissions: ['RECEIPTS', 'BOOK_NOW'],
  ...times,
};
test('a recipient is shown as the rider typed it, an invitation’s as the service knows it', () => {
  // The answer lists the permissions in another order than the rider did. That is accepted, and
  // the result takes the rider's order.
  const clean = (answer: object, of: Parameters<typeof cleanSharedResolution>[2] = target) =>
    cleanSharedResolution({ ...resolution, ...answer }, 'u1', of, ['BOOK_NOW', 'RECEIPTS']);
  expect(clean({})).toMatchObject({
    recipientLabel: 'office@example.com',
    permissions: ['BOOK_NOW', 'RECEIPTS'],
  });
  const scanned = { method: 'QR', value: 'x'.repeat(20) } as const;
  // For a scanned code the rider typed no name, so the service's label is the one to show.
  expect(clean({ target: scanned }, scanned).recipientLabel).toBe('Somebody Else');
  // An expiry equal to the service's time fails too: it has to lie after it.
  for (const odd of [
    { requester: 'u2' },
    { target: { ...target, value: 'other@example.com' } },
    { permissions: ['BOOK_NOW'] },
    { expiresAt: times.serverTime },
  ])
    expect(() => clean(odd)).toThrow('Recipient could not be confirmed');
});

/**
 * The id holds a capital F, so that its lower-case form can stand for another request below: ids
 * are compared letter by letter.
 */
const request = {
  requester: 'u1',
  requestId: '3F2b1c9e-1111-9222-0333-abcdefabcdef',
  kind: 'REQUEST',
  resolutionId: 'r1',
  recipientLabel: 'office@example.com',
  permissions: ['BOOK_NOW', 'RECEIPTS'],
} satisfies SharedCommand;
/**
 * What is left in `echo` are the three fields that an answer must repeat: requester, requestId and
 * kind.
 */
const { resolutionId, recipientLabel, permissions, ...echo } = request;
const record: SharedAccess = {
  id: 'p',
  revision: 4,
  requester: 'u1',
  recipientLabel,
  requestedAt: times.serverTime,
  requested: ['RECEIPTS', 'BOOK_NOW'],
  state: 'PENDING',
};
const done = { ...echo, status: 'CONFIRMED', record };
/**
 * The record has revision 4, which is beyond the 3 expected here, so it can be the result of this
 * command. With 4 expected, the same record is older news and is refused.
 */
const cancel = { ...echo, kind: 'CANCEL', accessId: 'p', expectedRevision: 3 } as const;
const cancelled = { ...done, kind: 'CANCEL', record: { ...record, state: 'CANCELLED' } };
/**
 * 21 rows of 21 is the smallest size accepted. Taking one row away leaves 20 rows of 21, which is
 * neither square nor a known size.
 */
const code = {
  payload: JSON.stringify({ type: 'VURO_BUSINESS_ACCESS_REQUEST', v: 1, token: 'x'.repeat(20) }),
  modules: Array.from({ length: 21 }, () => Array(21).fill(true)),
  ...times,
};
const byCode = { ...request, kind: 'QR' } as const;
/**
 * The answer's kind changes along with the code, since it has to match the command's.
 */
const withCode = (change: object) => ({ ...done, kind: 'QR', qr: { ...code, ...change } });

test.each<[string, unknown, SharedCommand, boolean]>([
  ['a request is sent', done, request, true],
  ['another request is', { ...done, requestId: request.requestId.toLowerCase() }, request, false],
  ['nothing shows for it', { ...done, record: null }, request, false],
  ['it asks for less', { ...done, record: { ...record, requested: ['RECEIPTS'] } }, request, false],
  ['somebody else is asked', { ...done, record: { ...record, recipientLabel: 'x' } }, request, false],
  ['it is open', { ...done, status: 'PENDING', record: undefined }, request, true],
  ['it is refused', { ...done, status: 'REJECTED', record: null }, request, true],
  ['a request is cancelled', cancelled, cancel, true],
  ['another one is', cancelled, { ...cancel, accessId: 'x' }, false],
  ['it was cancelled before', cancelled, { ...cancel, expectedRevision: 4 }, false],
  ['a code is made', withCode({}), byCode, true],
  ['no code is', done, byCode, false],
  ['a code for another purpose', withCode({ payload: invite({}) }), byCode, false],
  ['a code of no known size', withCode({ modules: code.modules.slice(1) }), byCode, false],
  ['a code of numbers', withCode({ modules: code.modules.map((row) => row.map(Number)) }), byCode, false],
  ['a code that has expired', withCode({ expiresAt: times.serverTime }), byCode, false],
])('an answer that says: %s', (_, answer, command, accepted) => {
  // A code is expected back for a QR command alone; the other kinds give null even when they
  // succeed.
  const clean = () => cleanSharedResult(answer, command);
  if (accepted) expect(clean().qr).toEqual(command.kind === 'QR' ? code : null);
  else expect(clean).toThrow('Unconfirmed access request');
});

test('a command is kept for its rider only, and never without a permission', async () => {
  const phone = fakeStore();
  // Spelled out here so that a change of the key, which would lose sight of commands already
  // saved, fails this test.
  const key = 'vuro.rider.shared.u1.v1.pending';
  const store = sharedAccessStore('u1', phone);
  await store.savePending(cancel);
  expect(await store.pending()).toEqual(cancel);
  for (const odd of [
    { ...cancel, requester: 'u2' },
    { ...request, permissions: [] },
  ])
    await expect(store.savePending(odd)).rejects.toThrow('Invalid access command');
  // Written straight to the disk, past the check in savePending, to show that reading checks the
  // owner as well.
  phone.disk.set(key, JSON.stringify({ ...cancel, requester: 'u2' }));
  await expect(store.pending()).rejects.toThrow('Invalid saved access request');
});
