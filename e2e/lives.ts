import { randomUUID } from 'node:crypto';
import { test as base, expect } from './fixtures.ts';
import { destination, nearby, type Person, person, pickup, signedInDriver, way } from './rides.ts';

type Driver = Person & { password: string };

export type Lives = {
  rider: () => Promise<Person>;
  /** A rider whose identity nobody has seen yet. */
  stranger: () => Promise<Person>;
  /** Online, near the riders. */
  driver: () => Promise<Driver>;
  /** Takes both of them so far with a ride, and gives its id. */
  ride: (rider: Person, driver: Driver, to: 'asked' | 'arrived' | 'running' | 'over') => Promise<string>;
  parcel: (rider: Person, driver: Driver, to: 'carried' | 'unpaid' | 'broken down') => Promise<string>;
  /** Whatever somebody gathers who has used the app for a while, but for a family. */
  settle: (rider: Person, driver: Driver) => Promise<void>;
  /** All have joined, and the owner's wallet is full enough. */
  family: (owner: Person, members: Person[]) => Promise<void>;
};

/** People and what they have been through, by the service's own calls alone. */
export const test = base.extend<{ lives: Lives }>({
  lives: async ({ request, account, mail, scope }, use) => {
    const local = async (path: string, data: object) => {
      const answer = await request.post(`/local/${path}`, { data });
      expect(answer.ok(), `${path}: ${await answer.text()}`).toBe(true);
      return answer.json();
    };
    const logIn = async (data: object) =>
      person(request, await (await request.post('/v1/auth/login', { data })).json());
    const stand = (driver: Driver, at: object) => driver.call('/v1/driver/location', { ...nearby, ...at });

    /** From the offer on, as far as wanted. */
    const drive = async (rider: Person, driver: Driver, id: string, to: 'arrived' | 'running') => {
      const step = (name: string, data: object = {}) => driver.call(`/v1/driver/jobs/${id}/${name}`, data);
      const { offers } = await driver.call('/v1/driver/offers');
      await driver.call(`/v1/driver/offers/${offers[0].id}/accept`, {});
      await step('en-route');
      await stand(driver, pickup);
      await step('arrived');
      if (to === 'arrived') return;
      const { start_pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
      await step('verify-pin', { pin: start_pin });
      await step('start');
    };
    const order = async (rider: Person, more: object = {}) => {
      const { quote } = await rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY', ...more });
      const { job } = await rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH', ...more });
      return job.id;
    };
    const saveCard = async (rider: Person) => {
      const path = '/v1/rider/paystack/live/card-setup';
      const { operation } = await rider.call(path, {
        request_key: randomUUID(),
        accepted: true,
        terms_version: 'VURO_CARD_SETUP_R5_1',
      });
      await request.post(`/checkout/${operation.checkout_url.split('/').at(-1)}/accepted`);
      await rider.call(`${path}/${operation.id}/check`, {});
    };

    const lives: Lives = {
      rider: async () => logIn(await account('rider')),
      stranger: async () => logIn(await local('accounts', { role: 'rider', area: scope })),
      async driver() {
        const driver = await signedInDriver({ request, account, mail });
        await driver.call('/v1/driver/go-online', nearby);
        return driver;
      },

      async ride(rider, driver, to) {
        await stand(driver, nearby);
        const id = await order(rider);
        if (to === 'asked') return id;
        await drive(rider, driver, id, to === 'arrived' ? to : 'running');
        if (to !== 'over') return id;
        await stand(driver, destination);
        await driver.call(`/v1/driver/jobs/${id}/complete`, {});
        return id;
      },

      async parcel(rider, driver, to) {
        await stand(driver, nearby);
        const id = await sendParcel(rider);
        await drive(rider, driver, id, 'running');
        if (to === 'carried') return id;
        if (to === 'broken down') {
          await driver.call(`/v1/courier/driver/jobs/${id}/report-breakdown`, {
            request_id: randomUUID(),
            breakdown_reported: true,
            confirmation_version: 'VURO_COURIER_BREAKDOWN_V1',
          });
          return id;
        }
        await stand(driver, destination);
        const { delivery_pin } = await rider.call(`/v1/courier/jobs/${id}/delivery-pin`, {});
        await driver.call(`/v1/courier/driver/jobs/${id}/verify-delivery-pin`, { pin: delivery_pin });
        const { job } = await rider.call(`/v1/jobs/${id}`);
        await driver.call(`/v1/courier/driver/jobs/${id}/close-delivery-unpaid`, {
          request_id: randomUUID(),
          expected_unpaid_cents: job.quoted_total_cents,
          no_cash_received: true,
          confirmation_version: 'VURO_COURIER_UNPAID_DELIVERY_V1',
        });
        return id;
      },

      async settle(rider, driver) {
        const job_id = await lives.ride(rider, driver, 'over');
        const cancelled = await lives.ride(rider, driver, 'asked');
        const change = { reason_code: 'CHANGE_OF_PLANS', expected_fee_cents: 0 };
        await rider.call(`/v1/jobs/${cancelled}/cancel`, change);
        await order(rider, { scheduled_pickup_at: new Date(Date.now() + 2 * 86_400_000).toISOString() });
        await saveCard(rider);

        const command = () => ({ request_id: randomUUID() });
        await rider.call('/v1/me/promotion-codes/activate', { ...command(), code: 'VURO10' });
        const { program } = await rider.call('/v1/me/referrals');
        const terms = { program_id: program.id, terms_version: program.terms_version };
        await rider.call('/v1/me/referrals/code', { ...command(), ...terms });
        const sister = { contact_name: 'Lerato Mokoena', relationship: 'Sister', phone: '+27825550103' };
        await rider.call('/v1/me/trusted-contacts', sister);
        const lost = { topic: 'LOST_PROPERTY', job_id, body: 'My red bag is in the boot.' };
        await rider.call('/v1/support/cases', { ...command(), ...lost });
        await local('support', { email: rider.email, text: 'Where to?', status: 'AWAITING_RIDER' });
      },

      async family(owner, members) {
        const emails = members.map(({ email }) => email);
        await local('families', { email: owner.email, members: emails, wallet_cents: 50_000 });
      },
    };
    await use(lives);
  },
});

async function sendParcel(rider: Person): Promise<string> {
  const { service_code, passenger_count, ...doors } = way;
  const { preview } = await rider.call('/v1/courier/previews', {
    ...doors,
    request_id: randomUUID(),
    cash_payer: 'RECIPIENT',
    vehicle_tier_code: 'CAR_COURIER',
    accompanying_passengers: 0,
    sender_name: 'Thandi Mokoena',
    sender_phone: '+27825550101',
    recipient_name: 'Jo Nkosi',
    recipient_phone: '+27825550102',
    parcel_description: 'A box of books',
    parcel_count: 1,
    total_weight_grams: 900,
  });
  const { quote } = await rider.call('/v1/courier/fixed-quotes', {
    request_id: randomUUID(),
    preview_id: preview.id,
    expected_amount_cents: preview.fare.total_cents,
    expected_return_fee_cents: preview.fare.return_terms.return_fee_cents,
    consent_version: 'VURO_COURIER_FIXED_FARE_RETURN_V1',
  });
  const { job } = await rider.call('/v1/courier/bookings', {
    fixed_quote_id: quote.id,
    request_id: randomUUID(),
    consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
  });
  return job.id;
}
