import { dateZA } from '../../ui/formats/times';
import type { VehicleDocument } from './vehicleRecords';

/** When a document was sent, and until when it holds. */
export function paperDates({ uploaded_at, created_at, expires_at }: VehicleDocument): string {
  const sent = uploaded_at || created_at;
  return `Uploaded: ${sent ? dateZA(sent) : 'Not recorded'}${expires_at ? ` · Expires: ${dateZA(expires_at)}` : ''}`;
}
