/*
 * Connects the identity check and the security messages to riders on one side and to the console
 * on the other. Riders send a document, ask about it by submission id, and read or mark messages;
 * these routes pass straight on to the identity modules. On the console, waiting documents become
 * cards with decision buttons, and a rider's approval can also be switched directly.
 */
import { button, type Desk, decisionButtons } from '../console.ts';
import { timestamp } from '../core/clock.ts';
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

/**
 * Keyed by the document types that a submission can have, since names[type] labels both the card
 * and its pictures.
 */
const names = { ID_CARD: 'ID card', ID_BOOK: 'ID book', PASSPORT: 'Passport' };

/**
 * The switch needs no waiting document: it offers the opposite of the rider's current approval,
 * and nothing for other roles.
 */
export const desk: Desk = {
  decisions: () =>
    waitingDocuments().map(({ id, user, type, files, at }) => {
      // An account that is not found leaves email undefined, and the document is listed all the
      // same.
      const email = users.get(user)?.email;
      const show = html`
        <b>${names[type]}</b> <small>${email}</small>
        <p>${files.map((file) => html`<img src="/files/${file}" alt="${names[type]}" height="120" /> `)}</p>
        <p>${decisionButtons('/local/reviews', { email, subject: 'identity' }, 'The photo is too dark to read.')}</p>`;
      return { id, at: timestamp(at), show };
    }),
  // Whoever was approved is driven at night, and may ask for women alone.
  switches: ({ email, role, identityApproved }) =>
    role === 'RIDER'
      ? [
          identityApproved
            ? button('Take the approved identity back', '/local/reviews', {
                email,
                subject: 'identity',
                decision: 'reject',
              })
            : button('Approve the identity', '/local/reviews', {
                email,
                subject: 'identity',
                decision: 'approve',
              }),
        ]
      : [],
};
