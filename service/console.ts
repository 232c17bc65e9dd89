import { demoPassword, demos } from './accounts.ts';
import { Html, html } from './core/html.ts';
import { mailsTo } from './core/mailbox.ts';
import { Content, type Route, route } from './core/router.ts';

/**
 * A section of the page /local/, exported by an area as `panel`.
 * A button with `data-post` and `data-body` sends that JSON to that address, as a test would; with `data-ask` it
 * first asks for a `text` to go with it.
 */
export type Panel = { title: string; draw: () => Html[] /** Above the accounts. */; first?: true };

const style = `
  :root { --ink: #14243a; --soft: #55627a; --line: #d9e0ea; --blue: #056bf6; --ground: #f3f6fa }
  * { box-sizing: border-box }
  body { font: 16px/1.5 system-ui, sans-serif; margin: 0; color: var(--ink); background: var(--ground) }
  main { margin: 0 auto; max-width: 60rem; padding: 1.5rem 1rem 4rem }
  h1 { font-size: 1.6rem; margin: 0 0 1rem } h2 { font-size: 1.1rem; margin: 0 0 .75rem }
  section, article { background: #fff; border: 1px solid var(--line); border-radius: .9rem; padding: 1rem 1.2rem }
  section { margin-top: 1rem } article { margin-top: .75rem; background: var(--ground) }
  p, ol { margin: .4rem 0 } li { margin: .3rem 0 } small { color: var(--soft) }
  code { font: 700 1.2rem/1.2 ui-monospace, monospace; letter-spacing: .08em }
  a, button { font: inherit; border-radius: .6rem; padding: .4rem .8rem; display: inline-block; margin: .15rem .2rem .15rem 0 }
  button { border: 1px solid #6b7a93; background: #fff; color: var(--ink); cursor: pointer }
  button:hover { border-color: var(--blue) } button[aria-pressed=true] { background: var(--ink); color: #fff }
  a { background: var(--blue); color: #fff; text-decoration: none; font-weight: 600 }
  :focus-visible { outline: 3px solid var(--blue); outline-offset: 2px }
`;

// Only what changed is drawn anew, so that no button vanishes under a finger.
const script = `
  async function redraw() {
    const page = new DOMParser().parseFromString(await (await fetch('/local/')).text(), 'text/html');
    const [now, then] = [page, document].map((each) => [...each.querySelectorAll('section')]);
    if (now.length !== then.length) return location.reload();
    for (const [index, section] of then.entries())
      if (section.innerHTML !== now[index].innerHTML) section.replaceWith(now[index]);
  }
  document.addEventListener('click', async ({ target }) => {
    const { post, body = '{}', ask } = target.dataset;
    const text = post && ask && prompt(ask);
    if (!post || (ask && !text)) return;
    const sent = JSON.stringify({ ...JSON.parse(body), ...(ask && { text }) });
    const answer = await fetch(post, { method: 'POST', body: sent, headers: { 'Content-Type': 'application/json' } });
    if (!answer.ok) alert((await answer.json()).error);
    await redraw();
  });
  setInterval(() => redraw().catch(() => undefined), 2000);
`;

/** A button that does what a test would do with the same call. */
export const button = (text: string, post: string, body: object = {}, pressed?: boolean) =>
  html`<button data-post="${post}" data-body="${JSON.stringify(body)}" aria-pressed="${pressed ?? ''}">
    ${text}
  </button>`;

const guide: Panel = {
  title: 'Take a ride in two minutes',
  draw: () => [
    html`<p>
        <a href="/rider/" target="_blank">Open the rider app</a>
        <a href="/driver/" target="_blank">Open the driver app</a>
      </p>
      <ol>
        <li>Put the two windows side by side, and sign in as rider@vuro.test and driver@vuro.test.</li>
        <li>Go online as the driver. Then choose as the rider where to go, and confirm the order.</li>
        <li>Accept the ride. The driver’s car drives by itself; below, you choose how fast.</li>
        <li>At the pickup the rider reveals a PIN, and the driver types it.</li>
      </ol>
      <p>
        <small>
          With only one of the apps open, somebody else plays the other side: a lone rider is driven by Naledi, and a
          lone driver is soon asked by Lerato, whose PIN stands beside her name.
        </small>
      </p>`,
  ],
};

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
  title: 'Accounts to sign in with',
  draw: () => [
    html`<p>All have the password <b>${demoPassword}</b>.</p>`,
    ...demos.map(({ email, is }) => {
      const review = (decision: string) => ({ email, subject: 'identity', decision });
      return html`<p>
        <b>${email}</b> <small>${is}</small><br />
        ${is === 'rider' ? button('Approve the identity', '/local/reviews', review('approve')) : ''}
        ${is === 'rider' ? button('Reject the identity', '/local/reviews', review('reject')) : ''}
        ${button('Expire the access token', '/local/expire', { email })}
      </p>`;
    }),
    html`<p>${button('Throw everything away and start afresh', '/local/fresh')}</p>`,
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
          <h1>VURO at a desk</h1>
          ${[guide, ...panels.filter((each) => each.first), mails, accounts].map(section)}
          ${panels.filter((each) => !each.first).map(section)}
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
