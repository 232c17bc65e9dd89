import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { integer, maxValue, minValue, number, object, pipe, regex, toUpperCase } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, readFile, table } from '../core/store.ts';
import { takeUpload } from '../core/uploads.ts';
import * as fields from '../fields.ts';
import { isOnline } from '../trip/duty.ts';
import { clearReview, sendToReview, waitsForReview } from '../trip/vehicleReviews.ts';
import { addVehicle, driveWith, dropVehicle, garageOf, vehicleOf } from '../trip/vehicles.ts';
import type { User } from '../world.ts';
import { type Document, type Review, unreviewed } from './application.ts';
import { mostYears } from './details.ts';
import { fileName } from './documents.ts';
import { kinds } from './kinds.ts';
import { onFile } from './onFile.ts';
import {
  bestPaper,
  isOfKind,
  missingOf,
  readPaper,
  samplePapers,
  type VehiclePaper,
} from './vehiclePapers.ts';

const text = fields.shortText;
const Details = object({
  make: text,
  model: text,
  colour: text,
  registration_number: pipe(text, toUpperCase(), regex(/^[A-Z0-9 -]{4,15}$/)),
  model_year: pipe(number(), integer()),
  vehicle_style: text,
  passenger_capacity: pipe(number(), integer(), minValue(1), maxValue(20)),
});
type Details = ReturnType<typeof readDetails>;

/** A vehicle as its driver entered it last. Once it is approved, the garage has it, too, as it was approved. */
export type OwnVehicle = Review & {
  id: string;
  details: Details;
  /** The photo by which the driver knows it. */
  image: string | null;
  /** When its papers were sent for review. */
  submitted: string | null;
  papers: VehiclePaper[];
};
type Draft = { id: string; details: unknown; image: string | null; image_path: string | null };

const vehicles = table<OwnVehicle[]>('own vehicles');
const drafts = table<Draft[]>('vehicle drafts');

function readDetails(value: unknown) {
  const details = read(Details, value, 'VEHICLE_DETAILS_INVALID');
  const year = new Date(now()).getUTCFullYear();
  if (details.model_year < year - mostYears || details.model_year > year + 1)
    throw new Refusal(400, 'VEHICLE_YEAR_NOT_ELIGIBLE');
  return details;
}

const plateOf = (plate: string) => plate.replace(/[^A-Z0-9]/gi, '').toUpperCase();

/** All that a driver has entered, and what the driver was approved with. */
export function vehiclesOf(driver: User): readonly OwnVehicle[] {
  const { vehicle: first, documents, sample } = onFile(driver);
  const known = vehicles.get(driver.id) ?? [];
  const brought = garageOf(driver).filter(({ id }) => !known.some((each) => each.id === id));
  if (brought.length === 0) return known;
  const all = brought.map(({ id, tiers: _, ...car }): OwnVehicle => {
    const { model_year = 2023, vehicle_style = 'Other' } = first?.id === id ? first : {};
    const sent = first?.id === id ? documents.flatMap(fromApplication) : [];
    return {
      id,
      status: 'APPROVED',
      review_note: null,
      details: { ...car, model_year, vehicle_style },
      image: null,
      submitted: timestamp(),
      papers: sample ? samplePapers() : sent,
    };
  });
  vehicles.set(driver.id, [...known, ...all]);
  return vehiclesOf(driver);
}

/** New drivers send fewer papers for their first vehicle, and some of them as their own. */
export function fromApplication({ document_type, details, ...document }: Document): VehiclePaper[] {
  const vehicle = kinds[document_type].scope === 'VEHICLE_DOCUMENT';
  if (!vehicle && document_type !== 'OPERATING_LICENCE') return [];
  const receipt = details.submission_label === 'RECEIPT' ? '_RECEIPT' : '';
  return [
    {
      ...document,
      document_type: vehicle ? document_type : 'OTHER',
      photo_view: typeof details.photo_view === 'string' ? details.photo_view : null,
      provider: vehicle ? null : `VURO_VEHICLE_OPERATING_LICENCE${receipt}`,
      provider_reference: null,
      expires_at: null,
    },
  ];
}

export function findVehicle(driver: User, id: unknown): OwnVehicle {
  const vehicle = vehiclesOf(driver).find((each) => each.id === id);
  if (!vehicle) throw new Refusal(404, 'VEHICLE_NOT_FOUND');
  return vehicle;
}

export const draftsOf = (driver: User): readonly Draft[] => drafts.get(driver.id) ?? [];

/** Kept as it is, however little was entered. */
export function saveDraft(driver: User, json: Record<string, unknown>): Draft {
  const others = draftsOf(driver).filter(({ id }) => id !== json.draft_id);
  const known = draftsOf(driver).find(({ id }) => id === json.draft_id);
  const path = typeof json.image_path === 'string' ? json.image_path : null;
  const taken = path && path !== known?.image_path ? takeUpload(driver.id, path) : undefined;
  const draft = {
    id: known?.id ?? randomUUID(),
    details: Object(json.details),
    image: taken ?? known?.image ?? null,
    image_path: taken ? path : (known?.image_path ?? null),
  };
  drafts.set(driver.id, [...others, draft]);
  return draft;
}

/** Asked again after a lost answer, it is the same vehicle; one that is known as something else is changed instead. */
export function enterVehicle(driver: User, json: Record<string, unknown>): OwnVehicle {
  const details = readDetails(json.details);
  const plate = plateOf(details.registration_number);
  const known = vehiclesOf(driver).find((each) => plateOf(each.details.registration_number) === plate);
  if (known && isDeepStrictEqual({ ...known.details }, { ...details })) return known;
  const taken = [...vehicles.values()].flat();
  if (taken.some((each) => plateOf(each.details.registration_number) === plate))
    throw new Refusal(409, 'VEHICLE_ALREADY_REGISTERED');
  const draft = draftsOf(driver).find(({ id }) => id === json.draft_id);
  const vehicle: OwnVehicle = {
    id: randomUUID(),
    ...unreviewed,
    details,
    image: draft?.image ?? null,
    submitted: null,
    papers: [],
  };
  vehicles.set(driver.id, [...vehiclesOf(driver), vehicle]);
  drafts.set(
    driver.id,
    draftsOf(driver).filter((each) => each !== draft),
  );
  return vehicle;
}

/** A vehicle that says something else now waits for its approval; its driver may take another one meanwhile. */
export function changeVehicle(driver: User, id: string, json: Record<string, unknown>): OwnVehicle {
  const vehicle = findVehicle(driver, id);
  const details = readDetails(json.details);
  if (isDeepStrictEqual({ ...vehicle.details }, { ...details })) return vehicle;
  leaveVehicle(driver, id);
  Object.assign(vehicle, unreviewed, { details });
  if (garageOf(driver).some((each) => each.id === id)) sendToReview(id, 'changed');
  return vehicle;
}

export function removeVehicle(driver: User, id: string) {
  const { papers, image } = findVehicle(driver, id);
  leaveVehicle(driver, id);
  for (const file of [...papers.map((paper) => paper.file), image]) if (file) dropFile(file);
  dropVehicle(driver, id);
  vehicles.set(
    driver.id,
    vehiclesOf(driver).filter((each) => each.id !== id),
  );
}

/** A driver who is online can't leave the vehicle: riders look for the one that they were told of. */
function leaveVehicle(driver: User, id: string) {
  if (vehicleOf(driver).id !== id) return;
  if (isOnline(driver)) throw new Refusal(409, 'DRIVER_MUST_BE_OFFLINE');
  const other = garageOf(driver).find((each) => each.id !== id && !waitsForReview(each.id));
  if (other) driveWith(driver, other);
}

export function keepImage(driver: User, id: string, path: unknown): boolean {
  const vehicle = findVehicle(driver, id);
  const file = takeUpload(driver.id, path);
  if (!file) return false;
  if (vehicle.image) dropFile(vehicle.image);
  vehicle.image = file;
  return true;
}

/** Records an upload. Asked again after a lost answer, it is the same paper; the approved one stays beside it. */
export function addPaper(driver: User, json: Record<string, unknown>): VehiclePaper {
  const vehicle = findVehicle(driver, json.vehicle_id);
  const more = readPaper(json);
  const file_name = read(fileName, json.file_name, 'UPLOAD_REQUEST_INVALID');
  const id = String(json.storage_path).slice(driver.id.length + 1);
  const known = vehicle.papers.find((paper) => paper.id === id);
  if (known) return known;
  const file = takeUpload(driver.id, json.storage_path);
  if (!file) throw new Refusal(409, 'UPLOAD_NOT_CONFIRMED');
  const mime_type = readFile(file)?.type ?? '';
  const paper = { ...unreviewed, ...more, id, file, file_name, mime_type, uploaded_at: timestamp() };
  const replaced = vehicle.papers.filter((other) => other.status !== 'APPROVED' && isOfKind(other, more));
  for (const other of replaced) dropFile(other.file);
  vehicle.papers = [...vehicle.papers.filter((other) => !replaced.includes(other)), paper];
  return paper;
}

export const findPaper = (driver: User, id: unknown) =>
  vehiclesOf(driver)
    .flatMap(({ papers }) => papers)
    .find((paper) => paper.id === id);

export function submitPapers(driver: User, id: string) {
  const vehicle = findVehicle(driver, id);
  if (missingOf(vehicle.papers).length > 0) throw new Refusal(409, 'VEHICLE_DOCUMENTS_INCOMPLETE');
  vehicle.submitted = timestamp();
  if (vehicle.status === 'REJECTED') Object.assign(vehicle, unreviewed);
}

const waits = ({ status }: Review) => status === 'UPLOADED';
const hasNews = (vehicle: OwnVehicle) => waits(vehicle) || vehicle.papers.some(waits);

/** What reviewers have to look at, by its driver. */
export const waitingVehicles = () =>
  [...vehicles].flatMap(([driver, all]) => all.filter(hasNews).map((vehicle) => ({ driver, vehicle })));

/** A vehicle with all that was sent for it: the one with this plate, else the newest that waits. */
export function decideVehicle(driver: User, approved: boolean, reason: string | null, plate?: string) {
  const vehicle = vehiclesOf(driver).findLast((each) =>
    plate ? plateOf(each.details.registration_number) === plateOf(plate) : hasNews(each),
  );
  if (!vehicle) throw new Refusal(404, 'VEHICLE_NOT_FOUND');
  const outcome: Review = {
    status: approved ? 'APPROVED' : 'REJECTED',
    review_note: approved ? null : reason,
  };
  for (const paper of vehicle.papers.filter(waits)) {
    Object.assign(paper, outcome);
    const old = (other: VehiclePaper) => approved && other !== paper && isOfKind(other, paper);
    for (const other of vehicle.papers.filter(old)) dropFile(other.file);
    vehicle.papers = vehicle.papers.filter((other) => !old(other));
  }
  // An approved vehicle of which only a new paper was refused stays on the road.
  if (!waits(vehicle) && !approved) return vehicle;
  Object.assign(vehicle, outcome);
  if (!approved) return vehicle;
  addVehicle(driver, { id: vehicle.id, ...vehicle.details });
  clearReview(vehicle.id);
  return vehicle;
}

/** The app leads from there to what has to be mended. */
export const needsCorrection = 'Needs correction';

/** Those that the driver can't choose for rides, since they were never approved. */
export const neverApproved = (driver: User) =>
  vehiclesOf(driver)
    .filter(({ id }) => !garageOf(driver).some((each) => each.id === id))
    .map(({ id, status, details: { make, model, registration_number: plate } }) => ({
      ...{ id, make, model, plate, selectable: false, illustration_tier_code: '' },
      status: status === 'REJECTED' ? needsCorrection : 'Pending approval',
    }));

/** What the driver has to mend before a vehicle can be approved. */
export function sentBack(driver: User, id: string) {
  const { papers, ...vehicle } = findVehicle(driver, id);
  const nameOf = ({ document_type: type, photo_view, provider }: VehiclePaper) =>
    photo_view ? `${type}_${photo_view}` : type === 'OTHER' ? provider : type;
  return [
    { ...vehicle, document_type: 'VEHICLE_DETAILS', expires_at: null },
    ...papers.map((paper) => ({ ...paper, document_type: nameOf(paper) })),
  ]
    .filter(({ status }) => status === 'REJECTED')
    .map(({ document_type, expires_at, review_note: rejection_reason }) => ({
      ...{ document_type, expires_at, rejection_reason },
      document_status: 'Rejected',
    }));
}

/** The reviewer copies it from the licence disc, so there is none before that is approved. */
export const chassisNumber = ({ id, papers }: Pick<OwnVehicle, 'id' | 'papers'>) =>
  bestPaper(papers, 'disc')?.status === 'APPROVED'
    ? `AHT${id.replaceAll('-', '').slice(0, 14).toUpperCase()}`
    : null;

/** As the app reads it. */
export function vehicleRecord(driver: User, { id, details, status, image }: OwnVehicle, origin: string) {
  const approved = status === 'APPROVED';
  return {
    id,
    owner_user_id: driver.id,
    ...details,
    image_url: image && `${origin}/files/${image}`,
    vehicle_status: status === 'UPLOADED' ? 'PENDING' : status,
    link_status: approved ? 'APPROVED' : 'PENDING',
    can_go_online: driver.driver?.status === 'ACTIVE' && approved && !waitsForReview(id),
  };
}
