// What the page /local/ needs in the browser.

export const look = `
  :root { --ink: #14243a; --soft: #55627a; --line: #d9e0ea; --blue: #056bf6; --ground: #f3f6fa }
  * { box-sizing: border-box }
  body { font: 15px/1.45 system-ui, sans-serif; margin: 0; color: var(--ink); background: var(--ground) }
  main { margin: 0 auto; max-width: 44rem; padding: 1rem .75rem 4rem }
  header { display: flex; flex-wrap: wrap; align-items: center; gap: .4rem }
  h1 { font-size: 1.1rem; margin: 0 auto 0 0 } h2 { font-size: 1.05rem; margin: 0 }
  section { background: #fff; border: 1px solid var(--line); border-radius: .8rem; padding: .75rem 1rem; margin-top: .75rem }
  article, details { border-top: 1px solid var(--line); margin-top: .6rem; padding-top: .6rem }
  details details, article details { border: 0; margin-top: .25rem; padding-top: 0 }
  p, ul, ol { margin: .35rem 0 } ul, ol { padding-left: 1.2rem } small { color: var(--soft) }
  article, p, summary { overflow-wrap: anywhere }
  summary { cursor: pointer; padding: .2rem 0 }
  img { border-radius: .4rem; max-width: 100%; vertical-align: middle }
  code { font: 700 1.15rem/1.2 ui-monospace, monospace; letter-spacing: .08em }
  button, header a { font: inherit; border-radius: .6rem; padding: .35rem .75rem; margin: .15rem .15rem .15rem 0 }
  button { border: 1px solid #6b7a93; background: #fff; color: var(--ink); cursor: pointer }
  button:hover { border-color: var(--blue) } button[aria-pressed=true] { background: var(--ink); color: #fff }
  a { color: var(--blue) } header a { background: var(--blue); color: #fff; font-size: .85rem; text-decoration: none; font-weight: 600; margin: 0; padding: .4rem .6rem }
  :focus-visible { outline: 3px solid var(--blue); outline-offset: 2px }
  #gone { display: none; position: fixed; inset: auto 0 0; margin: 0; padding: .75rem 1rem; background: #a3261d; color: #fff }
  .gone #gone { display: block }
`;

export const renewal = `
  // Only what differs is changed: whatever is focused, folded open or about to be pressed stays.
  function fit(old, now) {
    if (old.isEqualNode(now)) return;
    if (!old.tagName || old.tagName !== now.tagName) return old.replaceWith(now);
    for (const { name, value } of now.attributes) if (old.getAttribute(name) !== value) old.setAttribute(name, value);
    const wanted = [...now.childNodes];
    const ids = new Set(wanted.map(({ id }) => id));
    for (const child of [...old.children]) if (child.id && !ids.has(child.id)) child.remove();
    for (const [index, child] of wanted.entries()) {
      const at = old.childNodes[index] ?? null;
      const same = child.id ? document.getElementById(child.id) : at?.id ? null : at;
      if (same !== at || !same) old.insertBefore(same ?? child, at);
      if (same) fit(same, child);
    }
    while (old.childNodes.length > wanted.length) old.lastChild.remove();
  }

  // Where the pointer is and since when, and when something else last came to lie beneath it.
  const hand = { x: 0, y: 0, at: 0 };
  let slipped = 0;
  addEventListener('pointermove', ({ clientX, clientY }) =>
    Object.assign(hand, { x: clientX, y: clientY, at: Date.now() }));
  const beneath = () => document.elementFromPoint(hand.x, hand.y);

  let shown = '';
  async function renew() {
    const text = await fetch('/local/').then((answer) => answer.text(), () => '');
    document.body.classList.toggle('gone', !text);
    if (!text || text === shown) return;
    shown = text;
    const page = new DOMParser().parseFromString(text, 'text/html');
    document.title = page.title;
    const before = beneath();
    fit(document.querySelector('main'), page.querySelector('main'));
    if (beneath() !== before) slipped = Date.now();
  }

  let busy = false;
  document.addEventListener('click', async ({ target }) => {
    const { post, body, asks } = target.closest('button')?.dataset ?? {};
    const unseen = hand.at < slipped && Date.now() - slipped < 1000;
    if (!post || busy || unseen) return;
    const { question, as, hint } = asks ? JSON.parse(asks) : {};
    const text = asks && prompt(question, hint ?? '');
    if (asks && !text) return;
    busy = true;
    const sent = JSON.stringify({ ...JSON.parse(body), ...(asks && { [as]: text }) });
    const headers = { 'Content-Type': 'application/json' };
    const answer = await fetch(post, { method: 'POST', body: sent, headers }).catch(() => null);
    busy = false;
    if (answer && !answer.ok) alert('That can’t be done now: ' + (await answer.json()).error);
    await renew();
  });

  // Nothing slips away from a hand that reaches for it.
  setInterval(() => document.hidden || Date.now() - hand.at < 700 || renew(), 1500);
`;
