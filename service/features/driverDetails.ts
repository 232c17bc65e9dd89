/*
 * Stores the details typed for a driver's or a vehicle's document on the document itself.
 */
import { findDocument, readDetails } from '../onboarding/documents.ts';
import { forDrivers } from '../sessions.ts';

const path = '/v1/driver/onboarding';

// What drivers type in their application, beside the documents: it goes into `applicationOf(user)`.
export const routes = [
  forDrivers('PATCH', `${path}/documents/:id/metadata`, ({ user, params, json }) => {
    // The stored document's type, not the request, decides how the details are read. If reading
    // throws, the earlier details stay.
    const document = findDocument(user, 'DRIVER_DOCUMENT', params.id);
    document.details = readDetails(document.document_type, json);
    return {};
  }),
  forDrivers('PATCH', `${path}/vehicle-documents/:id/metadata`, ({ user, params, json }) => {
    const document = findDocument(user, 'VEHICLE_DOCUMENT', params.id);
    document.details = readDetails(document.document_type, json);
    return {};
  }),
];
