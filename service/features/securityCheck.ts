import { button, type Panel } from '../console.ts';
import { html } from '../core/html.ts';
import { findDocument, submitDocument, waitingDocuments } from '../identity/check.ts';
import { bannerOf, markMessage, messageOf, messagePage } from '../identity/messages.ts';
import { forRiders } from '../sessions.ts';
import { users } from '../world.ts';

const inbox = '/v1/rider/security-messages';

export const routes = [
  forRiders('POST', '/v1/rider/identity-document', ({ user, json }) => submitDocument(user, json)),
  forRiders('GET', '/v1/rider/identity-document', ({ user, query }) =>
    findDocument(user, query.get('submission_id')),
  ),

  forRiders('GET', inbox, ({ user, query }) => messagePage(user, query.get('offset'))),
  forRiders('GET', `${inbox}/banner`, ({ user }) => ({ message: bannerOf(user) })),
  forRiders('GET', `${inbox}/:id`, ({ user, params }) => ({ message: messageOf(user, params.id) })),
  forRiders('POST', `${inbox}/:id/read`, ({ user, params }) => markMessage(user, params.id, 'read_at')),
  forRiders('POST', `${inbox}/:id/acknowledge-banner`, ({ user, params }) =>
    markMessage(user, params.id, 'banner_acknowledged_at'),
  ),
];

const reasons = ['The photo is too dark to read.', 'An edge of the document is cut off.'];
const names = { ID_CARD: 'ID card', ID_BOOK: 'ID book', PASSPORT: 'Passport' };

export const panel: Panel = {
  title: 'Identity documents of riders',
  draw: () =>
    waitingDocuments().map(({ user, type, files }) => {
      const email = users.get(user)?.email;
      const decide = (decision: string, reason?: string) => ({
        email,
        subject: 'identity',
        decision,
        reason,
      });
      return html`<article>
        <b>${names[type]}</b> of ${email}<br />
        ${files.map((file) => html`<img src="/files/${file}" alt="" height="160" /> `)}
        <p>
          ${button('Approve', '/local/reviews', decide('approve'))}
          ${reasons.map((reason) => button(`Reject: ${reason}`, '/local/reviews', decide('reject', reason)))}
        </p>
      </article>`;
    }),
};
