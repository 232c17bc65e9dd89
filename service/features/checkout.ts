/*
 * Serves the pages on which a person accepts or declines a card payment. A checkout goes from a
 * choice of buttons to an outcome, and the answer stored with it decides which of the two is
 * shown. The accepted and declined routes record that answer through answerCheckout before they
 * build a page, while the others just read it. The pages share one frame, built by page, and
 * differ in what they put below the amount.
 */
import { Html, html } from '../core/html.ts';
import { Content, route } from '../core/router.ts';
import { answerCheckout, type Checkout, checkoutOf } from '../money/checkout.ts';
import { openOrder } from '../money/sandboxOrders.ts';

const style = `
  * { box-sizing: border-box }
  body { font: 17px/1.5 system-ui, sans-serif; margin: 0; color: #14243a; background: #f3f6fa }
  main { margin: 0 auto; max-width: 28rem; padding: 2rem 1rem }
  h1 { font-size: 1.4rem; margin: 0 } p { margin: .75rem 0 } small { color: #55627a }
  section { background: #fff; border: 1px solid #d9e0ea; border-radius: .9rem; padding: 1rem 1.2rem; margin: 1rem 0 }
  b { font-size: 1.5rem; display: block }
  button, a { font: inherit; font-weight: 600; display: block; width: 100%; min-height: 3rem; margin: .6rem 0;
    border-radius: .7rem; border: 1px solid #6b7a93; background: #fff; color: #14243a; cursor: pointer;
    text-align: center; text-decoration: none; padding: .6rem }
  .main { background: #056bf6; border-color: #056bf6; color: #fff }
  :focus-visible { outline: 3px solid #14243a; outline-offset: 2px }
`;

// Browsers open this page in a window of its own, phones above the app; both go back to where the person was.
const back = ({ app }: Checkout) =>
  html`<a class="main" href="vuro-${app.toLowerCase()}://payment" onclick="window.close()">Return to the app</a>`;

/**
 * The amount is held in cents, so 12550 is shown as R125.50.
 */
const page = (checkout: Checkout, rest: Html) =>
  new Content(
    'text/html; charset=utf-8',
    html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>Card payment</title>
        <style>
          ${new Html(style)}
        </style>
        <main>
          <h1>${checkout.purpose}</h1>
          <section>
            <b>R${(checkout.cents / 100).toFixed(2)}</b>
            ${checkout.card.brand} ending ${checkout.card.last4}
          </section>
          ${rest}
          <small>This page stands in for the card provider’s. No real money moves.</small>
        </main>
      </html>`.text,
  );

/**
 * formaction gives each button its own address, so the one form needs no script and the address
 * alone carries the choice.
 */
const choice = (checkout: Checkout) =>
  page(
    checkout,
    html`<form method="post">
      <button class="main" formaction="/checkout/${checkout.id}/accepted">Accept card</button>
      <button formaction="/checkout/${checkout.id}/declined">Decline card</button>
      <button formaction="/checkout/${checkout.id}/left">Leave</button>
    </form>`,
  );

const outcome = (checkout: Checkout, text: string) =>
  page(checkout, html`<p role="status">${text}</p>${back(checkout)}`);

/**
 * Whatever isn't 'accepted' reads as declined, so a checkout without an answer must not get here.
 * The text follows the stored answer and not the button pressed.
 */
const answered = (checkout: Checkout) =>
  outcome(checkout, checkout.answer === 'accepted' ? 'The card was accepted.' : 'The card was declined.');

/** Whoever leaves an older copy of the page may have paid already. */
const left = (checkout: Checkout) =>
  checkout.answer
    ? answered(checkout)
    : outcome(checkout, 'Nothing was paid. You can open this page again from the app.');

/**
 * Reloading the page after an answer shows the outcome in place of the buttons.
 */
const show = (checkout: Checkout) => (checkout.answer ? answered(checkout) : choice(checkout));

/**
 * The PayFast page finds its order by id and token, but its buttons post to the general /checkout
 * addresses. Leaving records no answer, so the buttons are there again when the page is next
 * opened.
 */
export const routes = [
  route('GET', '/checkout/:id', ({ params }) => show(checkoutOf(params.id))),
  route('GET', '/v1/payments/payfast/sandbox/checkout/:id', ({ params, query }) =>
    show(openOrder(params.id, query.get('token'))),
  ),
  route('POST', '/checkout/:id/accepted', ({ params }) => answered(answerCheckout(params.id, 'accepted'))),
  route('POST', '/checkout/:id/declined', ({ params }) => answered(answerCheckout(params.id, 'declined'))),
  route('POST', '/checkout/:id/left', ({ params }) => left(checkoutOf(params.id))),
];
