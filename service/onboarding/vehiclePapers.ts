import { randomUUID } from 'node:crypto';
import { nullish, picklist } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { keepFile } from '../core/store.ts';
import * as fields from '../fields.ts';
import { portrait } from '../portrait.ts';
import type { Review } from './application.ts';
import { photoViews } from './kinds.ts';

/** A document or photo of a vehicle. */
export type VehiclePaper = Review & {
  id: string;
  document_type: string;
  photo_view: string | null;
  provider: string | null;
  provider_reference: string | null;
  file: string;
  file_name: string;
  mime_type: string;
  uploaded_at: string;
  expires_at: string | null;
};
type Kind = Pick<VehiclePaper, 'document_type' | 'photo_view' | 'provider'>;

const kind = (document_type: string, provider: string | null = null, photo_view: string | null = null) => ({
  document_type,
  photo_view,
  provider,
});
const operating = kind('OTHER', 'VURO_VEHICLE_OPERATING_LICENCE');
const receipt = kind('OTHER', 'VURO_VEHICLE_OPERATING_LICENCE_RECEIPT');

/** What a vehicle is approved with, by the names under which the app hears of what is missing. */
const required: Record<string, Kind> = {
  registration: kind('REGISTRATION_CERTIFICATE'),
  disc: kind('LICENCE_DISC'),
  roadworthy: kind('ROADWORTHY'),
  insurance: kind('INSURANCE'),
  operating,
  ...Object.fromEntries(
    photoViews.map((view) => [view.toLowerCase(), kind('VEHICLE_PHOTOS', null, view)] as const),
  ),
};
const kinds = [...Object.values(required), receipt];

/** Reports that count as proof that a vehicle is safe. */
const inspections = ['ROADWORTHY', 'DIGITAL_INSPECTION', 'DEKRA_REPORT'];

export function isOfKind(paper: Kind, wanted: Kind): boolean {
  if (inspections.includes(wanted.document_type)) return inspections.includes(paper.document_type);
  return (
    paper.document_type === wanted.document_type &&
    paper.photo_view === wanted.photo_view &&
    // Of OTHER papers, `provider` tells the kind. For an insurance it only names the company.
    (wanted.document_type !== 'OTHER' || paper.provider === wanted.provider)
  );
}

/** The paper that counts: the approved one, whatever was sent after it. */
export function bestPaper(papers: readonly VehiclePaper[], name: string) {
  const sent = papers.filter((paper) => isOfKind(paper, required[name] as Kind));
  return sent.find(({ status }) => status === 'APPROVED') ?? sent.at(-1);
}

/** What the driver still has to send, or to send again. */
export const missingOf = (papers: readonly VehiclePaper[]) =>
  Object.keys(required).filter(
    (name) => !papers.some((paper) => paper.status !== 'REJECTED' && isOfKind(paper, required[name] as Kind)),
  );

const optional = nullish(fields.shortText, null);

/** What is sent beside the file. */
export function readPaper(json: Record<string, unknown>) {
  const code = 'INVALID_VEHICLE_DOCUMENT_TYPE';
  const types = [...new Set([...kinds.map((each) => each.document_type), ...inspections])];
  const document_type = read(picklist(types), json.document_type, code);
  const photo_view =
    document_type === 'VEHICLE_PHOTOS' ? read(picklist(photoViews), json.photo_view, code) : null;
  return {
    document_type,
    photo_view,
    provider: read(optional, json.provider || null, code),
    provider_reference: read(optional, json.provider_reference || null, code),
    expires_at: read(nullish(fields.expiry, null), json.expires_at, 'UPLOAD_REQUEST_INVALID'),
  };
}

/** All that a vehicle needs, approved, for accounts that nobody wants to photograph papers for. */
export const samplePapers = (): VehiclePaper[] =>
  Object.entries(required).map(([name, wanted]) => ({
    ...wanted,
    id: randomUUID(),
    status: 'APPROVED',
    review_note: null,
    provider_reference: null,
    file: keepFile({ type: 'image/png', bytes: portrait() }),
    file_name: `${name}.png`,
    mime_type: 'image/png',
    uploaded_at: timestamp(),
    expires_at: null,
  }));
