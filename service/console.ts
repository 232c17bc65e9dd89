import { demoPassword, demos } from './accounts.ts';
import { Html, html } from './core/html.ts';
import { mailsTo } from './core/mailbox.ts';
import { Content, type Route, route } from './core/router.ts';

/**
 * A section of the page /local/, exported by an area as `panel`.
 * A button with `data-post` and `data-body` sends that JSON to that address, as a test would.
 */
export type Panel = { title: string; draw: () => Html[] };

const style = `
  body { font: 16px/1.5 system-ui, sans-serif; margin: 0 auto; max-width: 52rem; padding: 1.5rem; color: #14243a }
  h1 { font-size: 1.5rem } h2 { font-size: 1.1rem; margin-top: 2rem } p { margin: .4rem 0 }
  code { font-size: 1.2rem; font-weight: 700 } small { color: #55627a }
  button { font: inherit; padding: .4rem .8rem; border: 1px solid #6b7a93; border-radius: .5rem; background: #fff }
`;

const script = `
  async function redraw() {
    const page = new DOMParser().parseFromString(await (await fetch('/local/')).text(), 'text/html');
    const main = document.querySelector('main');
    if (main.innerHTML !== page.querySelector('main').innerHTML) main.replaceWith(page.querySelector('main'));
  }
  document.addEventListener('click', async ({ target }) => {
    const { post, body = '{}' } = target.dataset;
    if (!post) return;
    const answer = await fetch(post, { method: 'POST', body, headers: { 'Content-Type': 'application/json' } });
    if (!answer.ok) alert(await answer.text());
    await redraw();
  });
  setInterval(redraw, 2000);
`;

const mails: Panel = {
  title: 'E-mails',
  draw: () =>
    mailsTo()
      .slice(0, 20)
      .map(
        ({ to, subject, code, at }) =>
          html`<p><code>${code}</code> ${subject} <small>${to}, ${at.slice(11, 19)} UTC</small></p>`,
      ),
};

const accounts: Panel = {
  title: 'Demo accounts',
  draw: () => [
    html`<p>All have the password <b>${demoPassword}</b>.</p>`,
    ...demos.map(
      ({ email, is }) =>
        html`<p>
          ${email} <small>${is}</small>
          <button data-post="/local/expire" data-body="${JSON.stringify({ email })}">
            Expire its access token
          </button>
        </p>`,
    ),
    html`<p><button data-post="/local/fresh">Throw everything away and start afresh</button></p>`,
  ],
};

export function consolePage(panels: Panel[]): Route[] {
  const page = () =>
    html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>VURO local service</title>
        <style>
          ${new Html(style)}
        </style>
        <main>
          <h1>VURO local service</h1>
          <p><a href="/rider/">Rider app</a> · <a href="/driver/">Driver app</a></p>
          ${[mails, accounts, ...panels].map(section)}
        </main>
        <script>
          ${new Html(script)}
        </script>
      </html>`;
  const answer = () => new Content('text/html; charset=utf-8', page().text);
  return [route('GET', '/', answer), route('GET', '/local/', answer)];
}

function section({ title, draw }: Panel): Html {
  const content = draw();
  return html`<section><h2>${title}</h2>${content.length ? content : html`<p>None yet.</p>`}</section>`;
}
