import type { Mood } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { isExpired } from '../portal/documents/documentTag';
import type { VehicleDocument, VehicleReview } from './vehicleRecords';

type PhotoView = 'FRONT' | 'REAR' | 'LEFT_SIDE' | 'RIGHT_SIDE';
export type Requirement = {
  key: string;
  type: string;
  /** Tells documents of the type OTHER apart. */
  provider?: string;
  view?: PhotoView;
  title: string;
  icon: IconName;
  required: boolean;
  /** What the service calls it when it is missing. */
  missing: string;
};

const paper = (key: string, type: string, title: string, icon: IconName, provider?: string): Requirement => ({
  key,
  type,
  provider,
  title,
  icon,
  required: true,
  missing: key,
});
const photo = (key: string, view: PhotoView, title: string): Requirement => ({
  key,
  type: 'VEHICLE_PHOTOS',
  view,
  title,
  icon: 'camera',
  required: true,
  missing: view.toLowerCase(),
});

/** What a vehicle is approved with. */
export const REQUIREMENTS: readonly Requirement[] = [
  paper('registration', 'REGISTRATION_CERTIFICATE', 'Vehicle Registration', 'document'),
  paper('disc', 'LICENCE_DISC', 'Vehicle Licence Disc', 'document'),
  paper('roadworthy', 'ROADWORTHY', 'Vehicle Safety / Roadworthy', 'shield'),
  paper('insurance', 'INSURANCE', 'Commercial E-hailing Insurance', 'shield'),
  paper('operating', 'OTHER', 'Operating Licence', 'document', 'VURO_VEHICLE_OPERATING_LICENCE'),
  {
    ...paper(
      'receipt',
      'OTHER',
      'Operating Licence Receipt',
      'document',
      'VURO_VEHICLE_OPERATING_LICENCE_RECEIPT',
    ),
    required: false,
  },
  photo('front', 'FRONT', 'Front View'),
  photo('rear', 'REAR', 'Back View'),
  photo('left', 'LEFT_SIDE', 'Left Side View'),
  photo('right', 'RIGHT_SIDE', 'Right Side View'),
];
export const requiredOnes = REQUIREMENTS.filter(({ required }) => required);

/** The first application asks for these in place of the usual one. */
const inspections = ['ROADWORTHY', 'DIGITAL_INSPECTION', 'DEKRA_REPORT'];

const matches =
  ({ type, view, provider }: Requirement) =>
  (document: VehicleDocument) =>
    (type === 'ROADWORTHY'
      ? inspections.includes(document.document_type ?? '')
      : document.document_type === type) &&
    (!view || document.photo_view === view) &&
    (!provider || document.provider === provider);

const sentAt = ({ created_at, uploaded_at }: VehicleDocument) => created_at || uploaded_at || '';

/** The newest document of a requirement. */
export const currentDocument = (requirement: Requirement, documents: readonly VehicleDocument[]) =>
  documents
    .filter(matches(requirement))
    .reduce<VehicleDocument | undefined>(
      (newest, each) => (newest && sentAt(newest) >= sentAt(each) ? newest : each),
      undefined,
    );

/** An approved one that counts until the newest is approved, too. */
export function approvedBefore(requirement: Requirement, documents: readonly VehicleDocument[]) {
  const current = currentDocument(requirement, documents);
  return documents
    .filter(matches(requirement))
    .find(
      (each) =>
        each !== current && (each.document_status === 'VERIFIED' || each.document_status === 'APPROVED'),
    );
}

export type DocumentState = { text: string; mood: Mood; icon: IconName };
const state = (text: string, mood: Mood, icon: IconName): DocumentState => ({ text, mood, icon });

export function documentState(document: VehicleDocument | undefined): DocumentState {
  if (!document) return state('Not Uploaded', 'info', 'document');
  if (document.file_available === false) return state('File Missing', 'bad', 'alert');
  if (isExpired(document.expires_at?.slice(0, 10))) return state('Expired', 'bad', 'alert');
  switch (document.document_status?.toUpperCase()) {
    case 'VERIFIED':
    case 'APPROVED':
      return state('Approved', 'good', 'check');
    case 'REJECTED':
      return state('Rejected', 'bad', 'alert');
    case 'REVIEW_REQUIRED':
    case 'ACTION_REQUIRED':
    case 'EXPIRED':
      return state('Action Required', 'bad', 'alert');
    default:
      return state('Pending Review', 'warn', 'clock');
  }
}

/** The first document that the driver has to replace. */
export const needingAttention = (documents: readonly VehicleDocument[]) =>
  REQUIREMENTS.map((requirement) => ({
    requirement,
    document: currentDocument(requirement, documents),
  })).find(
    ({ document }) =>
      document && ['Rejected', 'Expired', 'Action Required'].includes(documentState(document).text),
  );

const isThere = (requirement: Requirement, documents: readonly VehicleDocument[]) =>
  currentDocument(requirement, documents)?.file_available === true;

export const uploadedOf = (some: readonly Requirement[], documents: readonly VehicleDocument[]) =>
  some.filter((requirement) => isThere(requirement, documents)).length;

/** What still has to be sent before the vehicle can be reviewed. */
export const missingRequirements = ({ missing, documents }: VehicleReview) =>
  requiredOnes.filter((requirement) =>
    missing ? missing.includes(requirement.missing) : !isThere(requirement, documents),
  );
