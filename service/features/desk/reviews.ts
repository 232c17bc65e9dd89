import { nullish, object, picklist, string } from 'valibot';
import { button, type Desk, decisionButtons } from '../../console.ts';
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

const isApplying = (user: User) => user.driver?.status === 'PENDING' && user.emailVerified;
const awaits = (driver: User) => {
  const { submitted, rejected } = applicationOf(driver);
  return submitted && !rejected;
};

export const desk: Desk = {
  decisions: () =>
    [...users.values()]
      .filter((user) => isApplying(user) && awaits(user))
      .map((driver) => {
        const sent = applicationOf(driver).documents.map(({ uploaded_at }) => uploaded_at);
        return {
          id: driver.email,
          at: sent.toSorted().at(-1) ?? driver.createdAt,
          show: html`<b>${driver.firstName} ${driver.lastName}</b> wants to drive <small>${driver.email}</small> ${application(driver)}`,
        };
      }),
  switches: (user) =>
    isApplying(user) && !awaits(user)
      ? [button('Send all papers that are missing', `/local/drivers/${user.id}/fill-in`), application(user)]
      : [],
};

function application(driver: User) {
  const { email } = driver;
  const { documents, selfieNote } = applicationOf(driver);
  const review = (text: string, subject: string, decision: string, hint?: string) =>
    button(
      text,
      '/local/reviews',
      { email, subject, decision },
      { asks: hint ? { question: 'Why? They will read this.', as: 'reason', hint } : undefined },
    );
  return html`
    ${
      documents.length
        ? html`<details><summary>${documents.length} papers</summary>${documents.map((each) => sent(driver, each))}</details>`
        : ''
    }
    <p>
      ${driver.photo ? html`<img src="${photoAddress('', driver)}" alt="Profile photo" height="48" /> ` : ''}
      ${review('Approve the application', 'application', 'approve')}
      ${review('Decline it…', 'application', 'reject', 'We can’t accept drivers in your city at the moment.')}
      ${review('Ask for another photo…', 'SELFIE', 'reject', 'Your face is too dark to recognise.')}
      ${selfieNote ? html`<small>Another photo was asked for: ${selfieNote}</small>` : ''}
    </p>`;
}

const sent = (
  driver: User,
  { id, document_type, file, file_name, details, status, review_note }: Document,
) => html`<p>
  <b>${document_type}</b> ${status.toLowerCase()} <small>${review_note}</small>
  <a href="/files/${file}" target="_blank">${file_name}</a>
  <small>
    ${Object.entries(details)
      .filter(([name]) => name !== 'document_group_id')
      .map(([, value]) => value)
      .join(', ')}
  </small>
  ${decisionButtons(`/local/drivers/${driver.id}/documents/${id}`, {}, 'The picture is blurred. Photograph the document again in good light.')}
</p>`;
