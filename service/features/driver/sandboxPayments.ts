import { orderAddress, ordersOf, showOrder, startOrder } from '../../money/sandboxOrders.ts';
import { forRiders } from '../../sessions.ts';

export const routes = [
  // No page of the app begins a test payment. A rider for whom one was begun by hand can see what became of it.
  forRiders('GET', '/v1/payments/payfast/config', ({ user }) => ({ enabled: ordersOf(user).length > 0 })),

  forRiders('GET', '/v1/payments/payfast/sandbox/orders', ({ user, query }) => ({
    orders: ordersOf(user, query.get('quote_id')).slice(0, 20).map(showOrder),
  })),
  forRiders('POST', '/v1/payments/payfast/sandbox/orders', ({ user, json, origin }) => {
    const order = startOrder(user, json);
    return { order: showOrder(order), checkout_url: orderAddress(origin, order) };
  }),
];
