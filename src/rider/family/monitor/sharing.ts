import * as v from 'valibot';
import { cents as count, time } from '../../../core/answers';
import { answerTo, type ChangeKind } from '../changes';
import { changeTexts } from '../changeTexts';
import { uuid } from '../familyBooking';
import { contract, invalidResponse } from './monitor';

/** What a traveller agrees to when the owner may follow a ride. */
export const liveConsent = 'VURO_FAMILY_LIVE_1';

const named = {
  owner: v.string(),
  requestId: uuid,
  familyId: uuid,
  jobId: uuid,
  /** What the traveller saw: a later change, on another phone, isn't undone by this one. */
  expectedRevision: v.pipe(v.number(), v.safeInteger(), v.minValue(0), v.ltValue(Number.MAX_SAFE_INTEGER)),
};
const change = v.variant('action', [
  v.strictObject({ ...named, action: v.literal('GRANT'), consentVersion: v.literal(liveConsent) }),
  v.strictObject({ ...named, action: v.literal('REVOKE'), consentVersion: v.null() }),
]);
export type SharingChange = v.InferOutput<typeof change>;

const outcomes = {
  SHARED: 'Sharing permission saved. Current trip information is shown.',
  STOPPED: 'Sharing stopped. The Family owner can no longer open this trip here.',
  NO_CHANGE: 'No change was needed. Current sharing information is shown.',
  REVISION_CHANGED: 'Sharing changed on another device. Review the current state before trying again.',
  NOT_AVAILABLE: 'This trip can no longer be shared. Refresh for its current status.',
};
type Status = keyof typeof outcomes;

export const sharingChanges: ChangeKind<SharingChange, { status: Status }> = {
  name: 'family.monitor',
  contract,
  paths: {
    send: '/v1/me/family/ride-monitor/commands',
    lookUp: '/v1/me/family/ride-monitor/requests',
  },
  failure: invalidResponse,
  change,
  body: (asked) => ({
    family_id: asked.familyId,
    job_id: asked.jobId,
    action: asked.action,
    expected_revision: asked.expectedRevision,
    consent_version: asked.consentVersion,
    confirmed: true,
  }),
  result: (asked) =>
    v.pipe(
      v.object({
        ...answerTo(contract, asked),
        family_id: v.literal(asked.familyId),
        job_id: v.literal(asked.jobId),
        action: v.literal(asked.action),
        expected_revision: v.literal(asked.expectedRevision),
        consent_version: v.nullable(v.string()),
        status: v.picklist(Object.keys(outcomes) as Status[]),
        revision: count,
        expires_at: v.nullable(time),
        billing_integrated: v.literal(false),
        membership_grants_tracking: v.literal(false),
      }),
      v.check((it) => it.consent_version === asked.consentVersion),
      v.check(({ status, revision, expires_at }) => {
        if (status !== 'SHARED' && status !== 'STOPPED') return true;
        const isAsked = asked.action === (status === 'SHARED' ? 'GRANT' : 'REVOKE');
        const ends = status === 'STOPPED' || expires_at !== null;
        return isAsked && ends && revision === asked.expectedRevision + 1;
      }),
    ),
  successes: ['SHARED', 'STOPPED', 'NO_CHANGE'],
  outcome: ({ status }) => outcomes[status],
  texts: changeTexts.sharing,
};
