import { type GenericSchema, type InferOutput, safeParse } from 'valibot';
import { Refusal } from './refusal.ts';

/** What was sent, checked; anything else is refused with the given code. */
export function read<const Schema extends GenericSchema>(
  schema: Schema,
  value: unknown,
  code = 'INVALID_REQUEST',
): InferOutput<Schema> {
  const result = safeParse(schema, value);
  if (!result.success) throw new Refusal(400, code);
  return result.output;
}
