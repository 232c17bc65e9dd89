/*
 * Lists a driver's papers, takes replacements for them, and puts before the desk whatever waits
 * for a decision. The desk's entries come from two places, replacements sent in and licences
 * corrected in the application, and both become the same kind of card with buttons that post to
 * /local/reviews.
 */
import { type Desk, decisionButtons, type Entry } from '../../console.ts';
import { html } from '../../core/html.ts';
import { applicationOf, type Document, type Review } from '../../onboarding/application.ts';
import {
  papersOf,
  type Replacement,
  replacementsOf,
  submitReplacement,
} from '../../onboarding/replacements.ts';
import { forDrivers } from '../../sessions.ts';
import { type User, users } from '../../world.ts';

// The papers that drivers keep valid once they drive.
export const routes = [
  forDrivers('GET', '/v1/driver/portal/phase/documents', ({ user }) => ({
    documents: papersOf(user).map(({ id, document_type, status, review_note, ...paper }) => ({
      id,
      document_type,
      status,
      file_name: paper.file_name,
      mime_type: paper.mime_type,
      uploaded_at: paper.uploaded_at,
      expires_at: paper.expires_at,
      rejection_reason: review_note,
    })),
  })),

  forDrivers('POST', '/v1/driver/portal/phase/documents/submit', ({ user, json }) => {
    submitReplacement(user, json);
    return { confirmed: true };
  }),
];

/**
 * A paper leaves the desk's list as soon as its status is anything else.
 */
const waits = ({ status }: Review) => status === 'UPLOADED';

export const desk: Desk = {
  // Built anew from all users on each call, so no separate queue has to be kept in step.
  decisions: () =>
    [...users.values()].flatMap((driver) => [
      ...replacementsOf(driver)
        .filter(waits)
        .map((paper) => card(driver, paper, `New ${paper.document_type}`, `valid until ${paper.expires_at}`)),
      ...correctedOf(driver),
    ]),
};

/** A driver has corrected the licence's number or date: somebody compares that with the photo of the card. */
function correctedOf(driver: User): Entry[] {
  // Leaves out riders, and drivers whose application is still pending.
  if (!driver.driver || driver.driver.status === 'PENDING') return [];
  const { documents, licence } = applicationOf(driver);
  // Shown beside the link to the photo, so that both can be compared.
  const entered = `${licence?.driver_licence_number}, valid until ${licence?.driver_licence_expiry}`;
  return documents
    .filter((sent) => sent.document_type === 'DRIVER_LICENCE' && waits(sent))
    .map((sent) => card(driver, sent, 'Corrected licence', entered));
}

/**
 * The buttons send the email and the document type, not the paper's id; the sentence is the text
 * handed along for a rejection.
 */
const card = ({ email }: User, paper: Document | Replacement, title: string, about: string): Entry => ({
  id: paper.id,
  at: paper.uploaded_at,
  show: html`
  <b>${title}</b>, ${about} <small>${email}</small>
  <p>
    <a href="/files/${paper.file}" target="_blank">${paper.file_name}</a>
    ${decisionButtons(
      '/local/reviews',
      { email, subject: paper.document_type },
      'The picture is blurred. Photograph the document again in good light.',
    )}
  </p>`,
});
