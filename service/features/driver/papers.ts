import { type Desk, decisionButtons } from '../../console.ts';
import { html } from '../../core/html.ts';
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

export const desk: Desk = {
  decisions: () =>
    [...users.values()].flatMap((driver) =>
      replacementsOf(driver)
        .filter(({ status }) => status === 'UPLOADED')
        .map((paper) => ({ id: paper.id, at: paper.uploaded_at, show: card(driver, paper) })),
    ),
};

const card = ({ email }: User, { document_type, expires_at, file, file_name }: Replacement) => html`
  <b>New ${document_type}</b>, valid until ${expires_at} <small>${email}</small>
  <p>
    <a href="/files/${file}" target="_blank">${file_name}</a>
    ${decisionButtons(
      '/local/reviews',
      { email, subject: document_type },
      'The picture is blurred. Photograph the document again in good light.',
    )}
  </p>`;
