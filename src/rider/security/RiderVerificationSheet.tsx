import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { supportEmail } from '../../core/support';
import { usePolling } from '../../core/usePolling';
import type { BackCameraHandle } from '../../platform/files/camera';
import type { Picture } from '../../platform/files/picture';
import { openAppSettings } from '../../platform/settings';
import { Layer } from '../../ui/layers/Layer';
import { useAsk } from '../../ui/layers/useAsk';
import { onDemand } from '../../ui/onDemand';
import { Curtain } from '../../ui/page/Curtain';
import { LivePhoto } from '../../ui/pictures/LivePhoto';
import { DocumentView, partName } from './DocumentView';
import { takeIn } from './documentPhotos';
import type { DocumentPart } from './identityDocument';
import { RiderVerificationView } from './RiderVerificationView';
import { type RiderSecurity, readRiderEligibility, type SecurityCheckKind } from './riderEligibility';
import { useIdentityDocument } from './useIdentityDocument';

type Props = {
  api: ApiClient;
  visible: boolean;
  kind: SecurityCheckKind;
  /** Where the check stood when the host last asked. */
  initial?: RiderSecurity;
  /** The later pickup that the check is about. */
  pickupAt?: string | null;
  /** What became of the trip that waits for the check. */
  tripNotice?: string;
  /** Told of every answer. */
  onStatus?: (security: RiderSecurity) => void;
  onClose: () => void;
};

/** Where riders show who they are, and follow the review. If they close it halfway, their photos stay. */
export function RiderVerificationSheet({ visible, ...check }: Props) {
  const paper = useIdentityDocument(check.api);
  return (
    <Layer kind="sheet" open={visible} label="Security Check" onClose={check.onClose}>
      <SecurityCheck {...check} paper={paper} />
    </Layer>
  );
}

type CheckProps = Omit<Props, 'visible'> & { paper: ReturnType<typeof useIdentityDocument> };

function SecurityCheck({ api, initial, pickupAt, tripNotice, onStatus, onClose, paper }: CheckProps) {
  const ask = useAsk();
  /** When the rider's document arrived, for as long as no newer answer shows it. */
  const [sentAt, setSentAt] = useState(0);
  const record = usePolling(
    async () => {
      const askedAt = Date.now();
      const security = await readRiderEligibility(api, pickupAt);
      setSentAt((at) => (at <= askedAt ? 0 : at));
      onStatus?.(security);
      return security;
    },
    `${api.session?.user.id} ${pickupAt}`,
    15_000,
  );
  const startOver = useEffectEvent(paper.toIntro);
  useEffect(() => startOver(), []);

  const known = record.data ?? initial;
  const security: RiderSecurity | undefined =
    known && sentAt ? { ...known, id_review_status: 'PENDING', id_review_reason: null } : known;

  async function send() {
    if (!(await paper.send())) return;
    setSentAt(Date.now());
    void record.refresh();
  }

  const { step, camera } = paper;
  return (
    <>
      <RiderVerificationView
        security={security}
        busy={paper.running !== null}
        error={record.error || (paper.failed && paper.error) || tripNotice || ''}
        onUpload={paper.begin}
        onRefresh={() => void record.refresh()}
        onClose={onClose}
      />
      <Layer open={step !== 'intro'} label="Identity document" onClose={paper.back}>
        <DocumentView
          {...paper}
          step={step === 'review' ? 'review' : 'choose'}
          onType={paper.chooseType}
          onPhotograph={(part) => void paper.openCamera(part)}
          onChoose={(part, from) => void paper.choose(part, from)}
          onSettings={() => void openAppSettings().catch(() => undefined)}
          onSend={() => void send()}
          onBack={paper.back}
          onHelp={() => void riderVerificationHelp(ask)}
        />
        <Curtain />
        {camera ? (
          <DocumentCamera part={camera} onTaken={paper.photographed} onClose={paper.closeCamera} />
        ) : null}
      </Layer>
    </>
  );
}

const BackCamera = onDemand(async () => (await import('../../platform/files/camera')).BackCamera);

type CameraProps = {
  part: DocumentPart;
  onTaken: (photo: Picture) => void;
  onClose: (reason?: string) => void;
};
function DocumentCamera({ part, onTaken, onClose }: CameraProps) {
  const camera = useRef<BackCameraHandle>(null);
  const words = {
    title: 'Photograph your document',
    hint: `Keep the whole ${partName(part)} clearly visible.`,
    shutter: 'Take document photo',
    unavailable: 'The back camera is unavailable. Close other camera apps and try again.',
    failed: 'The document photo could not be captured. Try again.',
  };
  return (
    <LivePhoto
      words={words}
      shape={3 / 4}
      // Read at once, so that no file of it stays behind even if the page was left meanwhile.
      take={async () => {
        const file = await camera.current?.take();
        return file && takeIn(file);
      }}
      onTaken={onTaken}
      onClose={() => onClose()}
      onFail={onClose}
    >
      {(events) => <BackCamera ref={camera} {...events} />}
    </LivePhoto>
  );
}

/** For riders who can't ride because of the check: where to write. */
const riderVerificationHelp = (ask: ReturnType<typeof useAsk>) =>
  ask({
    title: 'Get help',
    text: `Contact ${supportEmail} for account and document-review help. ID approval follows a review; no instant approval is promised.`,
    answers: [{ id: 'close', title: 'Close' }],
  });
