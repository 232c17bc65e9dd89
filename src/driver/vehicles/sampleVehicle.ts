import type { PortalVehicle, VehicleDocument, VehicleReview } from './vehicleRecords';

/** For pictures and tests. */
export const sampleVehicle: PortalVehicle = {
  id: 'v1',
  owner_user_id: 'u1',
  make: 'Toyota',
  model: 'Corolla Quest',
  colour: 'White',
  registration_number: 'AB 12 CD GP',
  model_year: 2023,
  passenger_capacity: 4,
  vehicle_style: 'Sedan',
  vehicle_status: 'APPROVED',
  link_status: 'APPROVED',
  can_go_online: true,
};

export const sampleDocument = (
  document_type: string,
  document_status: string,
  more: Partial<VehicleDocument> = {},
): VehicleDocument => ({
  id: `${document_type} ${document_status}`,
  document_type,
  document_status,
  file_available: true,
  file_name: `${document_type.toLowerCase()}.pdf`,
  created_at: '2026-11-03T08:00:00Z',
  ...more,
});

export const sampleReview: VehicleReview = {
  vehicle: null,
  last_submission: { submitted_at: '2026-11-03T08:00:00Z' },
  missing: ['operating', 'rear'],
  documents: [
    sampleDocument('REGISTRATION_CERTIFICATE', 'APPROVED'),
    sampleDocument('LICENCE_DISC', 'APPROVED', { expires_at: '2026-12-31' }),
    sampleDocument('INSURANCE', 'APPROVED', { created_at: '2026-01-03T08:00:00Z' }),
    sampleDocument('INSURANCE', 'REJECTED', { rejection_reason: 'The last page is missing.' }),
    sampleDocument('DEKRA_REPORT', 'PENDING'),
    sampleDocument('VEHICLE_PHOTOS', 'APPROVED', { photo_view: 'FRONT' }),
  ],
};
