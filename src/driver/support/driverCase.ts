import * as v from 'valibot';
import { listOf, readAnswer, text } from '../../core/answers';

const caseSchema = v.looseObject({
  id: v.pipe(v.string(), v.nonEmpty()),
  topic: text,
  status: text,
  /** The trip that it is about. */
  job_id: text,
  /** What was filed, where a form was filled in. */
  description: text,
  created_at: text,
  updated_at: text,
});
const messageSchema = v.looseObject({
  id: v.string(),
  /** "DRIVER", "SAFETY_AGENT" for the support team, or something else for what the service notes down itself. */
  author_role: text,
  body: v.string(),
  created_at: text,
});
export type DriverSupportCase = v.InferOutput<typeof caseSchema>;
export type DriverSupportMessage = v.InferOutput<typeof messageSchema>;
export type DriverConversation = { case: DriverSupportCase; messages: readonly DriverSupportMessage[] };

const listSchema = v.looseObject({ cases: listOf(caseSchema) });
const conversationSchema = v.looseObject({ case: caseSchema, messages: listOf(messageSchema) });
const madeSchema = v.looseObject({ case: caseSchema, reference: text });

export const readCases = (answer: unknown): readonly DriverSupportCase[] =>
  readAnswer(listSchema, answer).cases;
export const readConversation = (answer: unknown): DriverConversation =>
  readAnswer(conversationSchema, answer);
/** The answer to a new case; without the case, nothing is certain. */
export const readMadeCase = (answer: unknown) => readAnswer(madeSchema, answer);

/** Where a driver's safety and topic cases are; each has its own address below, and its messages below that. */
export const casesPath = '/v1/driver/support/cases';
export const casePath = (id: string, list = casesPath) => `${list}/${encodeURIComponent(id)}`;
