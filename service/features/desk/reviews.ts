import { nullish, object, picklist, string } from 'valibot';
import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { applicationOf, type Document } from '../../onboarding/application.ts';
import { decide } from '../../onboarding/decisions.ts';
import { fillIn } from '../../onboarding/sample.ts';
import { photoAddress, type User, users } from '../../world.ts';

const Decision = object({ decision: picklist(['approve', 'reject']), reason: nullish(string(), null) });

export const routes = [
  // What a reviewer decides about one document, where `/local/reviews` speaks of all of a kind.
  route('POST', '/local/drivers/:id/documents/:document', ({ params, json }) => {
    const driver = find(params.id);
    const { decision, reason } = read(Decision, json, 'INVALID_REVIEW');
    decide(driver, params.document, decision === 'approve', reason);
    return {};
  }),

  route('POST', '/local/drivers/:id/fill-in', ({ params }) => {
    fillIn(find(params.id));
    return {};
  }),
];

function find(id: string): User {
  const driver = users.get(id);
  if (!driver?.driver) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return driver;
}

/** Drivers who have sent something and may not drive yet. */
export const panel: Panel = {
  title: 'New drivers',
  draw: () =>
    [...users.values()]
      .filter((user) => user.driver?.status === 'PENDING' && user.emailVerified)
      .slice(-10)
      .reverse()
      .map(card),
};

function card(driver: User) {
  const { documents, submitted, rejected, selfieNote } = applicationOf(driver);
  const review = (text: string, subject: string, decision: string, reason?: string) =>
    button(text, '/local/reviews', { email: driver.email, subject, decision, reason });
  const where = rejected ? 'was declined' : submitted ? 'waits for a decision' : 'is being filled in';
  return html`<article>
    <b>${driver.firstName} ${driver.lastName}</b> <small>${driver.email}; the application ${where}</small>
    <p>
      ${driver.photo ? html`<img src="${photoAddress('', driver)}" alt="Profile photo" height="72" /><br />` : ''}
      ${selfieNote ? html`<small>Another photo was asked for: ${selfieNote}</small>` : ''}
      ${review('Ask for another photo', 'SELFIE', 'reject', 'Your face is too dark to recognise.')}
    </p>
    ${documents.map((document) => sent(driver, document))}
    <p>
      ${button('Send all that is missing', `/local/drivers/${driver.id}/fill-in`)}
      ${review('Approve the application', 'application', 'approve')}
      ${review('Decline it', 'application', 'reject', 'We can’t accept drivers in your city at the moment.')}
    </p>
  </article>`;
}

const reasons = {
  'Reject: unreadable': 'The picture is blurred. Photograph the document again in good light.',
  'Reject: wrong document': 'This is another document than the one that we need.',
  Expire: 'This document has expired. Send one that is still valid.',
};

function sent(driver: User, { id, document_type, file, file_name, details, status, review_note }: Document) {
  const path = `/local/drivers/${driver.id}/documents/${id}`;
  const more = Object.entries(details).filter(([name]) => name !== 'document_group_id');
  return html`<p>
    <b>${document_type}</b> ${status.toLowerCase()} <small>${review_note}</small><br />
    <a href="/files/${file}" target="_blank">${file_name}</a>
    <small>${more.map(([, value]) => value).join(', ')}</small>
    ${button('Approve', path, { decision: 'approve' })}
    ${Object.entries(reasons).map(([text, reason]) => button(text, path, { decision: 'reject', reason }))}
  </p>`;
}
