import { demoPassword, demos } from './accounts.ts';
import { look, renewal } from './consoleBrowser.ts';
import { Html, html } from './core/html.ts';
import { mailsTo } from './core/mailbox.ts';
import { Content, type Route, route } from './core/router.ts';
import { lastSeen } from './sessions.ts';
import type { hurries } from './trip/hurry.ts';
import { speedOf } from './trip/phones.ts';
import { type User, userByEmail, users } from './world.ts';

/** One entry of a list; the newest stands first. */
export type Entry = { id: string; at: string; show: Html };

/** What an area shows on the page /local/, which people have open beside the apps. */
export type Desk = {
  /** What awaits somebody's decision. */
  decisions?: () => Entry[];
  /** What is under way, with what one person alone can't bring about. */
  underWay?: () => Entry[];
  /** What can be done to one person's account; folded away. */
  switches?: (user: User) => Html[];
  /** What is rarely needed; folded away. */
  panel?: { title: string; draw: () => Html[] };
};

type Asks = { question: string; as: string; hint?: string };

/** A button that does what a test would do with the same call; some first ask for a text to go with it. */
export const button = (
  text: string,
  post: string,
  body: object = {},
  { pressed, asks }: { pressed?: boolean; asks?: Asks } = {},
) =>
  html`<button
    data-post="${post}"
    data-body="${JSON.stringify(body)}"
    data-asks="${asks && JSON.stringify(asks)}"
    aria-pressed="${pressed ?? ''}"
  >
    ${text}
  </button>${' '}`;

/** For what otherwise only time brings: an offer runs out, a toll is due, three days pass. */
export const hurry = (text: string, user: User | undefined, what: (typeof hurries)[number]) =>
  button(text, '/local/hurry', { email: user?.email, what });

/** Some people are played by the service: nobody signs in as them. */
export const called = (user: User | undefined) =>
  user?.local ? `${user.displayName} (of the service)` : user?.email;

const speeds = [0, 1, 10, 50];

/** Buttons for the speed of a car that drives only on the desk's map. */
export function driveButtons(driver: User): Html {
  const path = `/local/drivers/${driver.id}`;
  return html`<p>
    ${speeds.map((speed) =>
      button(
        speed ? `${speed}×` : 'Stop',
        `${path}/speed`,
        { speed },
        { pressed: speedOf(driver) === speed },
      ),
    )}
    ${button('Be there now', `${path}/jump`)}
  </p>`;
}

/** Approves or rejects what somebody sent; they read why. */
export function decisionButtons(path: string, body: object, hint: string): Html {
  const asks = { question: 'Why? They will read this.', as: 'reason', hint };
  return html`${button('Approve', path, { ...body, decision: 'approve' })}
  ${button('Reject…', path, { ...body, decision: 'reject' }, { asks })}`;
}

const mostEntries = 30;
const mostPeople = 12;

function list(name: string, entries: Entry[], nothing: Html): Html[] {
  const shown = entries.toSorted((one, other) => other.at.localeCompare(one.at)).slice(0, mostEntries);
  const left = entries.length - shown.length;
  return [
    ...shown.map(({ id, show }) => html`<article id="${name}-${id}">${show}</article>`),
    ...(left ? [html`<p>… and ${left} older ones.</p>`] : []),
    ...(shown.length ? [] : [nothing]),
  ];
}

const firstSteps = html`<div>
  <p><b>Ride:</b> log in to the rider app as rider@vuro.test, choose where to go, and confirm the order. Naledi drives you.</p>
  <p>
    <b>Drive:</b> log in to the driver app as driver@vuro.test, type the code that appears below, and slide to go online.
    Then Lerato can ask for a ride.
  </p>
  <p><b>Both:</b> with the driver online, what the rider orders is offered to the driver.</p>
  <p><small>The password is ${demoPassword}, until you change it. Allow the apps to see where you are: wherever that is, they are in Pretoria.</small></p>
</div>`;

const mails = () =>
  mailsTo()
    .slice(0, 5)
    .map(
      ({ to, subject, text, code, at }) =>
        html`<p id="mail-${at}">
          ${code ? html`<code>${code}</code> ${subject}` : html`${subject}: ${text}`}
          <small>${to}, ${at.slice(11, 19)} UTC</small>
        </p>`,
    );

/** The demo accounts, and then whoever was in an app last. */
function people(): User[] {
  const seen = ({ id }: User) => lastSeen.get(id) ?? 0;
  const rank = ({ email }: User) => demos.findIndex((demo) => demo.email === email);
  const own = [...users.values()].filter(({ local }) => !local);
  return [
    ...own.filter((user) => rank(user) >= 0).toSorted((one, other) => rank(one) - rank(other)),
    ...own
      .filter((user) => rank(user) < 0)
      .toSorted((one, other) => seen(other) - seen(one))
      .slice(0, mostPeople),
  ];
}

const fold = (id: string, title: Html | string, content: Html[]) =>
  html`<details id="${id}"><summary>${title}</summary>${content}</details>`;

function folded(id: string, panel: Desk['panel']): Html[] {
  const content = panel?.draw() ?? [];
  return panel && content.length ? [fold(id, panel.title, content)] : [];
}

const person = (user: User, desks: Desk[]) =>
  fold(
    // An address may have an account in each app.
    `account-${user.email}${userByEmail(user.email) === user ? '' : `-${user.role}`}`,
    html`${user.email}
    <small>${demos.find(({ email }) => email === user.email)?.is ?? user.role.toLowerCase()}</small>`,
    desks.flatMap(({ switches }) => switches?.(user) ?? []),
  );

export function consolePage(desks: Desk[]): Route[] {
  const page = () => {
    const decisions = desks.flatMap((desk) => desk.decisions?.() ?? []);
    const underWay = desks.flatMap((desk) => desk.underWay?.() ?? []);
    return html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>${decisions.length ? `(${decisions.length}) ` : ''}VURO at a desk</title>
        <style>
          ${new Html(look)}
        </style>
        <main>
          <header>
            <h1>VURO at a desk</h1>
            <a href="/rider/" target="_blank">Rider app</a>
            <a href="/driver/" target="_blank">Driver app</a>
          </header>
          <section><h2>Your decision</h2>${list('decide', decisions, html`<p>Nobody waits for one.</p>`)}</section>
          <section><h2>Under way</h2>${list('now', underWay, firstSteps)}</section>
          <section><h2>Codes and mails</h2>${mails()}${mailsTo().length ? '' : html`<p>None yet.</p>`}</section>
          <section>
            <h2>Accounts and more</h2>
            <p><small>To be two riders or two drivers at once, open one in a private window.</small></p>
            ${people().map((user) => person(user, desks))}
            ${desks.flatMap(({ panel }, index) => folded(`panel-${index}`, panel))}
            ${fold('afresh', 'Start afresh', [
              html`<p>${button('Throw all accounts, rides and messages away', '/local/fresh')}</p>`,
            ])}
          </section>
        </main>
        <p id="gone" role="alert">The service doesn’t answer. Is it still running?</p>
        <script>
          ${new Html(renewal)}
        </script>
      </html>`;
  };
  const answer = () => new Content('text/html; charset=utf-8', page().text);
  return [route('GET', '/', answer), route('GET', '/local/', answer)];
}
