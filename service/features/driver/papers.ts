import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { papersOf, replacementsOf, submitReplacement } from '../../onboarding/replacements.ts';
import { forDrivers } from '../../sessions.ts';
import { users } from '../../world.ts';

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

export const panel: Panel = {
  title: 'New papers of drivers',
  draw: () =>
    [...users.values()]
      .flatMap((driver) => replacementsOf(driver).map((paper) => ({ driver, paper })))
      .filter(({ paper }) => paper.status === 'UPLOADED')
      .slice(-10)
      .reverse()
      .map(({ driver, paper }) => {
        const decide = (text: string, decision: string, reason?: string) =>
          button(text, '/local/reviews', {
            email: driver.email,
            subject: paper.document_type,
            decision,
            reason,
          });
        return html`<p>
          <b>${paper.document_type}</b> until ${paper.expires_at} <small>${driver.email}</small><br />
          <a href="/files/${paper.file}" target="_blank">${paper.file_name}</a>
          ${decide('Approve it', 'approve')}
          ${decide('Reject it', 'reject', 'The picture is blurred. Photograph the document again in good light.')}
        </p>`;
      }),
};
