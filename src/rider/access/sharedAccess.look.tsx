import type { ComponentProps } from 'react';
import type { Looks } from '../../ui/look/Stage';
import { RiderSharedCancel } from './RiderSharedCancel';
import { RiderSharedDetails } from './RiderSharedDetails';
import { RiderSharedList } from './RiderSharedList';
import { RiderSharedOperation } from './RiderSharedOperation';
import { RiderSharedQR } from './RiderSharedQR';
import { RiderSharedRequestForm } from './RiderSharedRequestForm';
import { RiderSharedReview } from './RiderSharedReview';
import { SharedScannerView } from './RiderSharedScanner';
import { approvedAccess, pendingAccess, sharedList } from './sampleAccess';
import type { SharedAccess } from './sharedAccess';
import type { SharedResult } from './sharedRequest';
import { emptySharedDraft } from './sharedTarget';

const press = () => undefined;
const now = Date.parse(sharedList.serverTime);
const expiresAt = '2027-01-15T08:10:00Z';

const list = (change: Partial<ComponentProps<typeof RiderSharedList>>) => (
  <RiderSharedList
    snapshot={sharedList}
    state="ready"
    fresh
    now={now}
    error=""
    pendingOperation={false}
    onBack={press}
    onRequest={press}
    onRefresh={press}
    onOpen={press}
    onCancel={press}
    onPending={press}
    {...change}
  />
);
const ended = { ...approvedAccess, id: 'e', validUntil: '2027-01-01T00:00:00Z' };
const others = (['DECLINED', 'REVOKED', 'CANCELLED'] as const).map((state) => ({
  ...pendingAccess,
  id: state,
  state,
}));
const few = {
  ...approvedAccess,
  id: 'f',
  traveller: 'Sipho Dlamini',
  granted: ['RECEIPTS' as const],
  payment: null,
};

const form = (change: Partial<ComponentProps<typeof RiderSharedRequestForm>>) => (
  <RiderSharedRequestForm
    draft={{ ...emptySharedDraft(), email: 'office@karoosolar.example' }}
    qrRecipient=""
    busy={false}
    canReview
    error=""
    connected
    canRefresh
    onChange={press}
    onClearQR={press}
    onBack={press}
    onReview={press}
    onScan={press}
    onGenerate={press}
    onRefresh={press}
    {...change}
  />
);

const details = (record: SharedAccess | undefined, fresh = true) => (
  <RiderSharedDetails
    record={record}
    fresh={fresh}
    now={now}
    onBack={press}
    onRefresh={press}
    onAction={press}
  />
);

const result: SharedResult = {
  requester: 'u1',
  requestId: '3f2b8c1e-9d47-4a52-8f60-2c1b7e5d9a04',
  kind: 'REQUEST',
  status: 'CONFIRMED',
  record: pendingAccess,
  qr: null,
};
const operation = (change: Partial<ComponentProps<typeof RiderSharedOperation>>) => (
  <RiderSharedOperation
    result={null}
    busy={false}
    error=""
    canCheck
    qr={false}
    onBack={press}
    onCheck={press}
    onDone={press}
    {...change}
  />
);

const scanner = (change: Partial<ComponentProps<typeof SharedScannerView>>) => (
  <SharedScannerView
    enabled
    busy={false}
    scanning={false}
    refused={false}
    error=""
    onBack={press}
    onStart={press}
    {...change}
  >
    {null}
  </SharedScannerView>
);

/** As full as a real one: the corners by which scanners find it, and a pattern between them. */
const inCorner = (x: number, y: number) => {
  const ring = Math.max(Math.abs(x - 3), Math.abs(y - 3));
  return ring !== 2 && ring < 4;
};
const modules = Array.from({ length: 33 }, (_, y) =>
  Array.from({ length: 33 }, (_, x) => {
    const isCorner = (x < 8 && y < 8) || (x > 24 && y < 8) || (x < 8 && y > 24);
    return isCorner ? inCorner(x > 24 ? x - 26 : x, y > 24 ? y - 26 : y) : (x * y + x * 3 + y * 5) % 7 < 3;
  }),
);
const code = (minutes: number) => (
  <RiderSharedQR
    qr={{ payload: '', modules, serverTime: sharedList.serverTime, expiresAt }}
    recipient="office@karoosolar.example"
    minutes={minutes}
    error=""
    onBack={press}
  />
);

export default {
  list: list({}),
  'list, none yet': list({ snapshot: { ...sharedList, records: [] } }),
  'list, all that may become of it': list({ snapshot: { ...sharedList, records: [few, ended, ...others] } }),
  'list, not refreshed, a change open': list({ state: 'error', fresh: false, pendingOperation: true }),
  'list, unavailable': list({ snapshot: null, state: 'unavailable', fresh: false }),
  form: form({}),
  'form, by invitation': form({ qrRecipient: 'Karoo Solar Installations' }),
  'form, checking': form({ busy: true }),
  'form, unavailable': form({
    draft: { ...emptySharedDraft(), method: 'PHONE', permissions: ['RECEIPTS'] },
    canReview: false,
    connected: false,
    canRefresh: false,
    error: 'Access requests are not available. Your details are kept.',
  }),
  review: (
    <RiderSharedReview
      resolution={{
        requester: 'u1',
        resolutionId: 'r1',
        target: { method: 'EMAIL', value: 'office@karoosolar.example' },
        recipientLabel: 'office@karoosolar.example',
        permissions: [...approvedAccess.requested],
        serverTime: sharedList.serverTime,
        expiresAt,
      }}
      qr={false}
      canSend
      busy={false}
      error=""
      onBack={press}
      onSend={press}
    />
  ),
  details: details(approvedAccess),
  'details, revoked': details(others[1]),
  'details, gone': details(undefined),
  sending: operation({ busy: true }),
  unconfirmed: operation({
    error:
      'Couldn’t confirm this request. Keep the saved request and check its status before submitting again.',
  }),
  sent: operation({ result }),
  'code made': operation({ result: { ...result, kind: 'QR' }, qr: true }),
  refused: operation({ result: { ...result, status: 'REJECTED', record: null } }),
  scanner: scanner({}),
  'scanner, refused': scanner({
    refused: true,
    error: 'Camera access is off. You can request access using email or phone instead.',
  }),
  'scanner, checking': scanner({ busy: true }),
  'scanner, unavailable': scanner({ enabled: false }),
  code: code(2),
  'code expired': code(0),
  cancel: <RiderSharedCancel record={pendingAccess} canCancel error="" onBack={press} onConfirm={press} />,
  'cancel too late': (
    <RiderSharedCancel record={approvedAccess} canCancel={false} error="" onBack={press} onConfirm={press} />
  ),
} satisfies Looks;
