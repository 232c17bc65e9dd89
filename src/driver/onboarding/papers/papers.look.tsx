import { fakeBackend } from '../../../core/fakeBackend';
import type { Looks } from '../../../ui/look/Stage';
import { sampleApplication } from '../sampleApplication';
import { Accordion } from './Accordion';
import { BackgroundScreen } from './BackgroundScreen';
import { IdentityScreen } from './IdentityScreen';
import { InspectionScreen } from './InspectionScreen';
import { LicenceScreen } from './LicenceScreen';
import { OperatingScreen } from './OperatingScreen';
import { PayoutScreen } from './PayoutScreen';
import { AccountSection } from './PayoutSections';
import { payoutForm } from './payoutDetails';
import { SimpleVehicleDocumentScreen } from './SimpleVehicleDocumentScreen';
import { VehicleScreen } from './VehicleScreen';

const document = { id: 'd1', file_name: 'scan-of-everything-2027-01-01.pdf', mime_type: 'application/pdf' };
const step = {
  api: fakeBackend({}).api,
  state: sampleApplication({
    driver: { driver_licence_number: '1234567890AB', driver_licence_expiry: '2031-05-31' },
    checklist: {
      identity_document: { document: { ...document, review_note: 'The picture is blurred.' } },
      background_check: { document: { ...document, provider: 'POSTNET' } },
      vehicle_photos: {
        views: { FRONT: 'UPLOADED', REAR: { status: 'REJECTED', review_note: 'The plate can’t be read.' } },
      },
      vehicle_safety_roadworthy: { document: { ...document, issued_at: '2026-11-03' } },
    },
  }),
  onBack: () => undefined,
  onDone: async () => undefined,
};

export default {
  identity: <IdentityScreen {...step} />,
  licence: <LicenceScreen {...step} />,
  background: <BackgroundScreen {...step} />,
  vehicle: <VehicleScreen {...step} />,
  inspection: <InspectionScreen {...step} />,
  insurance: (
    <SimpleVehicleDocumentScreen
      {...step}
      type="INSURANCE"
      title="Commercial E-Hailing Insurance"
      subtitle="Upload your commercial e-hailing insurance document."
      optional
    />
  ),
  'operating licence': <OperatingScreen {...step} />,
  payout: <PayoutScreen {...step} />,
  'proof of address sent back': (
    <PayoutScreen
      {...step}
      state={sampleApplication({
        documents: [
          {
            ...document,
            document_type: 'PROOF_OF_RESIDENCE',
            status: 'REJECTED',
            review_note: 'It is older than three months.',
          },
        ],
      })}
    />
  ),
  'bank account': (
    <Accordion title="Payout Account Details" badge="Required" open onPress={step.onBack}>
      <AccountSection form={payoutForm(step.state)} savedEnd="4821" onChange={step.onBack} />
    </Accordion>
  ),
} satisfies Looks;
