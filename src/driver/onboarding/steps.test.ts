import { ApiError } from '../../core/apiError';
import { parseDate } from '../../core/typedDate';
import { mimeFromName } from '../files/choose';
import { friendlyError } from './friendlyError';
import { onboardingState } from './onboardingState';
import { noteToAnswer, reviewNote } from './reviewNotes';
import { reviewOutcome } from './reviewOutcome';
import { combineStatus, statusLabel, stepFromState } from './steps';

test.each([
  [['NEEDS_CORRECTION', null], 'Needs correction'],
  [['REJECTED', undefined], 'Declined'],
  [['IN_REVIEW', 'APPROVED'], 'Missing'],
  [['VERIFIED', 'approved'], 'Approved'],
  [['APPROVED', 'UNDER_REVIEW'], 'Under review'],
  [['pending', 'APPROVED'], 'Uploaded'],
  [['constructor'], 'Missing'],
])('%j together are "%s"', (statuses, word) => {
  expect(statusLabel(combineStatus(...statuses))).toBe(word);
});

test.each([
  [{ safety: { review_required_card: '3' }, computed: { next_step: 'REVIEW_STATUS' } }, 'BRIEFING'],
  [{ computed: { next_step: 'APPLICATION_SUMMARY' } }, 'SUMMARY'],
  [{ computed: { next_step: 'review_status' } }, 'COMPLIANCE'],
  [{ driver: { driver_status: 'active' }, computed: { next_step: 'ACCOUNT_DETAILS' } }, 'REVIEW'],
  [{ computed: 7 }, 'COMPLIANCE'],
])('%j goes on at %s', (answer, step) => {
  expect(stepFromState(onboardingState(answer))).toBe(step);
});

test('an odd item of the checklist costs only itself, and photos come in two forms', () => {
  const views = { FRONT: 'UPLOADED', REAR: { status: 'REJECTED', review_note: 'Too dark.' }, LEFT_SIDE: 7 };
  const { checklist } = onboardingState({
    checklist: { identity_document: 'odd', vehicle_photos: { status: 'REJECTED', views } },
  });
  expect(checklist?.identity_document).toBeUndefined();
  const photos = checklist?.vehicle_photos;
  expect([photos?.views?.FRONT?.status, photos?.views?.LEFT_SIDE]).toEqual(['UPLOADED', undefined]);
  expect(reviewNote(photos)).toBe('Too dark.');
  expect(noteToAnswer({ ...photos, status: 'UPLOADED' })).toBe('');
});

test.each([
  [{ driver: { driver_status: 'active' } }, 'approved', 'REJECTED', 'check'],
  [{ driver: { onboarding_status: 'rejected' } }, 'declined', 'APPROVED', 'clock'],
  [{ driver: { onboarding_status: 'REJECTED' } }, 'declined', 'REJECTED', 'alert'],
  [
    { driver: { driver_status: 'SUSPENDED', onboarding_status: 'APPROVED' } },
    'suspended',
    'APPROVED',
    'alert',
  ],
  [{}, 'Changes requested', 'DECLINED', 'alert'],
  [{}, 'under review', 'MISSING', 'clock'],
])('the review of %j reads "%s" with an item that is %s', (driver, title, status, icon) => {
  const outcome = reviewOutcome(onboardingState({ ...driver, checklist: { a_b: { status } } }));
  expect([outcome.title, outcome.icon]).toEqual([expect.stringContaining(title), icon]);
});

test.each([
  [new Error('SIGNED_UPLOAD_FAILED:403'), /^We couldn’t save that file/],
  [new Error('VEHICLE_DETAILS_INVALID'), /^Check the vehicle details/],
  [new ApiError('REQUEST_FAILED', 500), /^We couldn’t complete that action/],
  [new ApiError('DOCUMENT_NOT_FOUND', 404), /open this step again/],
  ['VEHICLE_DETAILS_INVALID', /^We couldn’t complete that action/],
])('%s says what to do', (failure, text) => {
  expect(friendlyError(failure)).toMatch(text);
});

test('documents may run out in years to come, and tell by their name what they are', () => {
  expect(parseDate('29022096').iso).toBe('2096-02-29');
  expect(['A.PDF', 'a.pdf.png', 'x.HEIC', 'x', ''].map(mimeFromName)).toEqual([
    'application/pdf',
    'image/png',
    'image/heic',
    'image/jpeg',
    'image/jpeg',
  ]);
});
