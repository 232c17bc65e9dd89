import { boolean, object, optional, picklist, string } from 'valibot';
import { button, type Desk } from '../console.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { route } from '../core/router.ts';
import { familyBill } from '../family/bills.ts';
import { reviewCancellation, reviewEnding } from '../family/endings.ts';
import { families, isOf } from '../family/families.ts';
import { putWalletRide, walletPayment, walletStatuses } from '../family/walletRides.ts';
import { forRiders } from '../sessions.ts';
import { ownRide } from '../trip/rides.ts';
import { accountNamed } from '../world.ts';

const Wanted = object({
  email: string(),
  status: picklist(walletStatuses),
  coming: optional(boolean(), false),
});

// How rides for a family were paid.
export const routes = [
  forRiders('GET', '/v1/jobs/:id/family-wallet-payment', ({ user, params }) =>
    walletPayment(user, params.id),
  ),
  forRiders('GET', '/v1/me/family/:id/trips/:job/billing', ({ user, params }) =>
    familyBill(user, params.id, params.job),
  ),
  forRiders('GET', '/v1/jobs/:id/family-cancellation-preview', (call) => reviewCancellation(ownRide(call))),
  forRiders('GET', '/v1/jobs/:id/family-ending-previews/:preview', (call) =>
    reviewEnding(call.user, ownRide(call), call.params.preview),
  ),

  route('POST', '/local/family-rides', ({ json }) => {
    const { email, status, coming } = read(Wanted, json, 'INVALID_STATUS');
    const { id } = putWalletRide(accountNamed(email, 'RIDER'), status, { coming });
    return { id };
  }),
];

export const desk: Desk = {
  switches({ email, ...user }) {
    if (!families.values().some(isOf(user))) return [];
    const put = (text: string, wanted: object) => button(text, '/local/family-rides', { email, ...wanted });
    return [
      html`<details>
        <summary>Put a ride that the family’s wallet pays for into this state</summary>
        ${put('RESERVED, the driver still coming', { status: 'RESERVED', coming: true })}
        ${walletStatuses.map((status) => put(status, { status }))}
      </details>`,
    ];
  },
};
