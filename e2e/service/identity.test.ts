/*
 * Takes an identity document from its upload through the reviewer's decision to the message that
 * tells the rider. card builds a submission with an id of its own, and stranger a rider who isn't
 * approved yet. The submission id is what makes sending again harmless: the same id with the same
 * pictures gets the same answer, and anything else is refused while a review is open. refusal
 * returns the code with which a call was turned down.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { findDocument, submitDocument } from '../../service/identity/check.ts';
import { bannerOf, markMessage, messagePage } from '../../service/identity/messages.ts';
import { approve, reject } from '../../service/reviews.ts';
import { eligibility } from '../../service/trip/eligibility.ts';
import { person, refusal } from './rideCourse.ts';

/**
 * Three signature bytes and then any text are enough to pass for a photo, and a different text
 * makes a different photo.
 */
const jpeg = (text: string) =>
  Buffer.concat([Buffer.from([0xff, 0xd8, 0xff]), Buffer.from(text)]).toString('base64');
const card = (submission_id = randomUUID(), front = 'front') => ({
  submission_id,
  document_type: 'ID_CARD',
  images: [
    { part: 'front', image_base64: jpeg(front) },
    { part: 'back', image_base64: jpeg('back') },
  ],
});
function stranger() {
  const rider = person('RIDER', null);
  rider.identityApproved = false;
  return rider;
}

test('a document is taken once, reviewed, and its approval told once', () => {
  const rider = stranger();
  const first = card();
  const document = { id: first.submission_id, status: 'PENDING' };
  expect(submitDocument(rider, first)).toEqual({ document });
  // The answer was lost, and the phone asks or sends again.
  expect(submitDocument(rider, first)).toEqual({ document });
  expect(findDocument(rider, document.id)).toEqual({ document });
  expect(refusal(() => findDocument(stranger(), document.id))).toBe('ID_DOCUMENT_NOT_FOUND');
  // The id is known but the front has changed, so this is no retry. The next line sends a new id
  // instead and meets the review that is still open.
  expect(refusal(() => submitDocument(rider, card(document.id, 'another')))).toBe('ID_SUBMISSION_CHANGED');
  expect(refusal(() => submitDocument(rider, card()))).toBe('ID_REVIEW_PENDING');

  reject(rider, 'identity', 'Too dark');
  expect(eligibility(rider)).toMatchObject({ id_review_status: 'REJECTED', id_review_reason: 'Too dark' });
  expect(bannerOf(rider)).toBeNull();
  // Sending a new document clears the reason for the last rejection along with its status.
  submitDocument(rider, card());
  expect(eligibility(rider)).toMatchObject({ id_review_status: 'PENDING', id_review_reason: null });
  approve(rider, 'identity');
  // The second approval adds no second message, as the list below holds just the one that the
  // banner shows.
  approve(rider, 'identity');
  expect(eligibility(rider)).toMatchObject({ verified_identity: true, id_review_status: 'APPROVED' });
  const { messages } = messagePage(rider, null);
  expect(messages).toEqual([bannerOf(rider)]);
  markMessage(rider, messages[0]?.id ?? '', 'banner_acknowledged_at');
  expect(bannerOf(rider)).toBeNull();
});

test.describe('no document is', () => {
  const { images, ...front } = card();
  // The front taken out of card() above is the rest of the submission, its id and type, and not a
  // picture. For the size limit, 4,194,302 characters and the 3 leading bytes make 4,194,305, one
  // more than the 4,194,304 bytes of 4 MB.
  for (const [name, change, code] of [
    ['half a card', { images: images.slice(0, 1) }, 'ID_DOCUMENT_INVALID'],
    ['a text', { images: images.map((each) => ({ ...each, image_base64: 'abcd' })) }, 'ID_DOCUMENT_INVALID'],
    [
      'a photo of more than 4 MB',
      { images: images.map((each) => ({ ...each, image_base64: jpeg('x'.repeat(4_194_302)) })) },
      'ID_DOCUMENT_TOO_LARGE',
    ],
  ] as const)
    test(name, () => {
      expect(refusal(() => submitDocument(stranger(), { ...front, ...change }))).toBe(code);
    });
});
