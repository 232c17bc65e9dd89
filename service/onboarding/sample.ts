/*
 * Fills the gaps in an application with made-up papers and details, so that the steps behind them
 * can be tried. fillIn goes through the list of needed documents, adds those that are absent, and
 * then supplies licence, vehicle, invoice and payout account where there are none. What the driver
 * already entered is kept, so a second call adds nothing. Selfie, safety briefing and assessment
 * are not touched and remain to be done.
 */
import { randomUUID } from 'node:crypto';
import { timestamp } from '../core/clock.ts';
import { keepFile } from '../core/store.ts';
import { portrait } from '../portrait.ts';
import type { User } from '../world.ts';
import { applicationOf, plainInvoice, unreviewed } from './application.ts';
import { type DocumentType, photoViews } from './kinds.ts';

type Needed = [DocumentType, Record<string, unknown>];
const needed: Needed[] = [
  ['ID_DOCUMENT', { document_group_id: randomUUID(), page_number: 1 }],
  ['DRIVER_LICENCE', {}],
  ['CRIMINAL_SCREENING', { provider: 'HURU', provider_reference: null }],
  ['PROOF_OF_RESIDENCE', {}],
  ['DEKRA_REPORT', { inspection_type: 'DEKRA_MULTI_POINT_CHECK', issued_at: timestamp().slice(0, 10) }],
  ...photoViews.map((photo_view): Needed => ['VEHICLE_PHOTOS', { photo_view }]),
];

/** Sends everything that an application still lacks, so that nobody photographs ten documents to see what follows. */
export function fillIn(driver: User) {
  const application = applicationOf(driver);
  const name = `${driver.firstName} ${driver.lastName}`;
  for (const [document_type, details] of needed) {
    // Photos are matched by view, so a front photo doesn't stand in for the back. The other needed
    // entries have no `photo_view`. The status plays no part: a rejected document counts as known
    // and is not replaced.
    const known = application.documents.some(
      (sent) => sent.document_type === document_type && sent.details.photo_view === details.photo_view,
    );
    if (known) continue;
    application.documents.push({
      ...unreviewed,
      id: randomUUID(),
      document_type,
      file: keepFile({ type: 'image/png', bytes: portrait() }),
      file_name: `${document_type.toLowerCase()}.png`,
      mime_type: 'image/png',
      uploaded_at: timestamp(),
      details,
    });
  }
  // Here and below, `??=` fills in a whole block or none of it; single fields of an existing block
  // are not completed.
  application.licence ??= {
    driver_licence_number: '1234567890AB',
    driver_licence_expiry: '2031-05-31',
    prdp_number: 'P 123 456',
    prdp_expiry: '2029-05-31',
  };
  application.vehicle ??= {
    ...unreviewed,
    id: randomUUID(),
    make: 'Toyota',
    model: 'Corolla',
    model_year: 2023,
    passenger_capacity: 4,
    colour: 'White',
    registration_number: 'AB 12 CD GP',
    vehicle_style: 'Sedan (Saloon)',
  };
  application.invoice ??= {
    ...plainInvoice,
    issuer_legal_name: name,
    issuer_registered_address: '12 Church Street, Pretoria',
  };
  application.payout ??= {
    id: randomUUID(),
    bank_name: 'Ubuntu Bank',
    account_holder_name: name,
    account_number: '1234567890',
    branch_code: '123456',
    account_type: 'CURRENT',
  };
}
