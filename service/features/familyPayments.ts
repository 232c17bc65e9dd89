import { object, picklist, string } from 'valibot';
import { button, type Panel } from '../console.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { familyBill } from '../family/bills.ts';
import { putWalletRide, walletPayment, walletStatuses } from '../family/walletRides.ts';
import { forRiders } from '../sessions.ts';
import { userByEmail } from '../world.ts';

const Wanted = object({ email: string(), status: picklist(walletStatuses) });

// How rides for a family were paid.
export const routes = [
  forRiders('GET', '/v1/jobs/:id/family-wallet-payment', ({ user, params }) =>
    walletPayment(user, params.id),
  ),
  forRiders('GET', '/v1/me/family/:id/trips/:job/billing', ({ user, params }) =>
    familyBill(user, params.id, params.job),
  ),

  route('POST', '/local/family-rides', ({ json }) => {
    const { email, status } = read(Wanted, json, 'INVALID_STATUS');
    const rider = userByEmail(email.trim().toLowerCase());
    if (rider?.role !== 'RIDER') throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
    const { id } = putWalletRide(rider, status);
    return { id };
  }),
];

const email = 'rider@vuro.test';
export const panel: Panel = {
  title: `Rides of ${email} that a family’s wallet pays for`,
  draw: () => [
    html`<p>${walletStatuses.map((status) => button(status, '/local/family-rides', { email, status }))}</p>`,
  ],
};
