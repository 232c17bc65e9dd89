/*
 * Defines, for each kind of document, whether it belongs to the driver or the vehicle, which
 * details come with it and which code refuses bad ones. readDetails picks the schema from here,
 * and decisions.ts registers a review handler for each key. An entry added to kinds therefore also
 * widens DocumentType and gains a handler.
 */
import {
  type GenericSchema,
  integer,
  minValue,
  nullish,
  number,
  object,
  picklist,
  pipe,
  uuid,
} from 'valibot';
import * as fields from '../fields.ts';

export type Scope = 'DRIVER_DOCUMENT' | 'VEHICLE_DOCUMENT';
type Kind = {
  scope: Scope;
  /** What is sent beside the file, and may be changed afterwards. */
  details: GenericSchema<unknown, Record<string, unknown>>;
  /** Says what is wrong with these. */
  refusal: string;
};

/**
 * With the default schema, unknown keys are left out of the result, so such a document stores
 * empty details.
 */
const kind = (
  scope: Scope,
  details: Kind['details'] = object({}),
  refusal = 'UPLOAD_REQUEST_INVALID',
): Kind => ({
  scope,
  details,
  refusal,
});

/**
 * Pages with the same group id and different numbers are kept together; sending page 2 again
 * replaces the earlier page 2.
 */
const page = object({
  document_group_id: pipe(fields.shortText, uuid()),
  page_number: pipe(number(), integer(), minValue(1)),
});
/**
 * The checklist looks these up in lower case, so LEFT_SIDE becomes left_side there.
 */
export const photoViews = ['FRONT', 'REAR', 'LEFT_SIDE', 'RIGHT_SIDE'] as const;

/** Every kind of document that an application can hold. */
export const kinds = {
  ID_DOCUMENT: kind('DRIVER_DOCUMENT', page, 'INVALID_DOCUMENT_GROUP_ID'),
  PASSPORT: kind('DRIVER_DOCUMENT', page, 'INVALID_DOCUMENT_GROUP_ID'),
  DRIVER_LICENCE: kind('DRIVER_DOCUMENT'),
  CRIMINAL_SCREENING: kind(
    'DRIVER_DOCUMENT',
    object({
      provider: picklist(['HURU', 'POSTNET']),
      provider_reference: nullish(fields.shortText, null),
    }),
  ),
  OPERATING_LICENCE: kind(
    'DRIVER_DOCUMENT',
    object({ submission_label: picklist(['LICENCE', 'RECEIPT']) }),
    'OPERATING_LICENCE_SUBMISSION_TYPE_REQUIRED',
  ),
  PROOF_OF_RESIDENCE: kind('DRIVER_DOCUMENT'),
  VEHICLE_PHOTOS: kind('VEHICLE_DOCUMENT', object({ photo_view: picklist(photoViews) })),
  DEKRA_REPORT: kind(
    'VEHICLE_DOCUMENT',
    object({
      inspection_type: picklist(['DEKRA_MULTI_POINT_CHECK', 'DEKRA_SHUTTLE_VEHICLE_INSPECTION']),
      issued_at: fields.pastDate,
    }),
    'INSPECTION_ISSUE_DATE_REQUIRED',
  ),
  INSURANCE: kind('VEHICLE_DOCUMENT'),
} satisfies Record<string, Kind>;

export type DocumentType = keyof typeof kinds;
/**
 * Only the table's own keys count, so an inherited name such as 'toString' is refused, as is
 * undefined.
 */
export const isDocumentType = (value: unknown): value is DocumentType => Object.hasOwn(kinds, String(value));
