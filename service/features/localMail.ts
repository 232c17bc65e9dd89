import { html } from '../core/html.ts';
import { mailsTo } from '../core/mailbox.ts';
import { route } from '../core/router.ts';

export const routes = [
  route('GET', '/local/mail', ({ query }) => ({ mails: mailsTo(query.get('to') ?? undefined) })),
];

export const panel = {
  title: 'E-mails',
  draw: () =>
    mailsTo()
      .slice(0, 20)
      .map(
        ({ to, subject, code, at }) =>
          html`<p><code>${code}</code> ${subject} <small>${to}, ${at}</small></p>`,
      ),
};
