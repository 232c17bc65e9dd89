import { object, optional, string } from 'valibot';
import { button, type Desk } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { allCases, answerCase, type Case, isOver, referenceOf, text } from '../../support/cases.ts';
import { accountsNamed, users } from '../../world.ts';

const Answer = object({
  text: text(2000),
  status: optional(string()),
  /** Another than the newest. */
  case_id: optional(string()),
});

const names = {
  SUPPORT_CASE: 'A rider’s case',
  HELP_CASE: 'A driver’s help request',
  SAFETY_CASE: 'A driver’s case',
  PANIC_ALERT: 'The panic button',
};

/** Whoever sits here is the support team; a case awaits them until they have answered. */
const awaitsTeam = (about: Case) =>
  !isOver(about) && about.messages.at(-1)?.from !== 'DESK' && about.messages.at(-1)?.from !== 'TEAM';

export const desk: Desk = {
  decisions: () =>
    allCases()
      .filter(awaitsTeam)
      .map((about) => ({ id: about.id, at: about.updated_at, show: card(about) })),
  panel: {
    title: 'Answered cases',
    draw: () =>
      allCases()
        .filter((about) => !isOver(about) && !awaitsTeam(about))
        .slice(-10)
        .reverse()
        .map((about) => html`<article id="case-${about.id}">${card(about)}</article>`),
  },
};

function card(about: Case) {
  const { kind, status, alert } = about;
  const place = alert?.location ? `with the place ${JSON.stringify(alert.location)}` : 'without a place';
  return html`
    <b>${names[kind]}</b> ${about.topic} <small>${referenceOf(about)}, ${status}</small><br />
    <small>${users.get(about.user_id)?.email}${about.job_id ? html`, trip ${about.job_id}` : ''}</small>
    ${about.description ? html`<p>${about.description}</p>` : ''}
    ${about.screenshots.map((file) => html`<p><img src="/files/${file}" alt="Screenshot" height="160" /></p>`)}
    ${about.messages.slice(-4).map(({ from, body }) => html`<p>${from === 'OWNER' ? '' : '↳ '}${body}</p>`)}
    ${alert ? html`<p>Sent ${place}${alert.accidental_at ? ', by mistake as the driver says' : ''}</p>` : ''}
    <p>
      ${
        alert
          ? [reply(about, 'Take the alert', 'ACKNOWLEDGED'), reply(about, 'Resolve it', 'RESOLVED')]
          : [
              reply(about, 'Answer…'),
              reply(
                about,
                'Ask back…',
                kind === 'SUPPORT_CASE' ? 'AWAITING_RIDER' : 'AWAITING_DRIVER_RESPONSE',
              ),
              reply(about, 'Answer and close…', 'CLOSED'),
            ]
      }
    </p>`;
}

const reply = ({ id, user_id }: Case, label: string, status?: string) =>
  button(
    label,
    '/local/support',
    { email: users.get(user_id)?.email, case_id: id, status },
    { asks: { question: 'What do you write?', as: 'text' } },
  );

export const routes = [
  route('POST', '/local/support', ({ json }) => {
    const owners = accountsNamed(json.email).map(({ id }) => id);
    const answer = read(Answer, json, 'INVALID_ANSWER');
    const about = allCases().findLast(
      (each) => owners.includes(each.user_id) && (answer.case_id === undefined || each.id === answer.case_id),
    );
    if (!about) throw new Refusal(404, 'SUPPORT_CASE_NOT_FOUND');
    const { id, kind, status } = answerCase(about, answer.text, answer.status);
    return { id, kind, status };
  }),
];
