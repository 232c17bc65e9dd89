/*
 * Checks a parcel request field by field. The type that pricing works with is derived from the
 * same schema, so the check and the type can't drift apart.
 */
import {
  type InferOutput,
  integer,
  literal,
  maxLength,
  maxValue,
  minLength,
  minValue,
  number,
  object,
  picklist,
  pipe,
  regex,
  string,
  trim,
  uuid,
} from 'valibot';

const degrees = (most: number) => pipe(number(), minValue(-most), maxValue(most));
/**
 * Trimmed before it is measured, so three spaces don't pass for an address.
 */
const text = (least: number, most: number) => pipe(string(), trim(), minLength(least), maxLength(most));
/**
 * Control characters are refused, line breaks among them, so names and descriptions stay on one
 * line. Addresses use the plain text rule and may break.
 */
const line = (least: number, most: number) => pipe(text(least, most), regex(/^\P{Cc}*$/u));
/**
 * A plus and 8 to 15 digits, the first of them not zero, so a number in local form with a leading
 * 0 fails.
 */
const phone = pipe(string(), regex(/^\+[1-9]\d{7,14}$/));
const whole = (least: number, most: number) => pipe(number(), integer(), minValue(least), maxValue(most));

/** What is to be carried, from whom to whom, and who pays. */
export const Parcel = object({
  request_id: pipe(string(), uuid()),
  cash_payer: picklist(['SENDER', 'RECIPIENT']),
  vehicle_tier_code: picklist(['SCOOTER_COURIER', 'CAR_COURIER', 'BAKKIE_COURIER']),
  accompanying_passengers: whole(0, 1),
  pickup_lat: degrees(90),
  pickup_lng: degrees(180),
  pickup_address: text(3, 250),
  dropoff_lat: degrees(90),
  dropoff_lng: degrees(180),
  dropoff_address: text(3, 250),
  sender_name: line(2, 100),
  sender_phone: phone,
  recipient_name: line(2, 100),
  recipient_phone: phone,
  parcel_description: line(3, 500),
  parcel_count: literal(1),
  total_weight_grams: whole(1, 1000),
});
export type Parcel = InferOutput<typeof Parcel>;
