import {
  cancelling,
  driverAt,
  faults as faultsOfRide,
  goOn,
  person,
  refusal,
} from '../e2e/service/rideCourse.ts';
import { faultsOfMoney } from '../e2e/service/rideMoney.ts';
import { forgetAll } from '../service/core/store.ts';
import { agreeToAll } from '../service/family/consents.ts';
import { makeFamily } from '../service/family/locals.ts';
import { saveCard } from '../service/money/cards.ts';
import { answerNext } from '../service/money/charges.ts';
import { entriesOf, faultsInBooks } from '../service/money/ledger.ts';
import { cancelByRider } from '../service/trip/ending.ts';
import { hurry } from '../service/trip/hurry.ts';
import { passTime } from '../service/trip/time.ts';
import { isActive, type Job, jobs, type User } from '../service/world.ts';
import { closePages, lookAway } from './page.ts';
import {
  changeElsewhere,
  faultsOfWishes,
  type KindName,
  kinds,
  noteKept,
  openPages,
  startOf,
  type Wish,
} from './pages.ts';
import { type Home, type Order, openHome } from './person.ts';
import { createPhone, noTrouble, type Trouble } from './phone.ts';
import { answered } from './service.ts';
import { bringOn, faultsOfSharing } from './sharedRide.ts';
import { pass, startAnew } from './time.ts';

/** What may happen, in groups: `main.ts` says how often each has its turn. */
export const acts = {
  riding: ['ride', 'card ride', 'family ride', 'shared ride', 'parcel'],
  lookingAfterRides: ['find', 'retry', 'close a request', 'leave a shared ride'],
  elsewhere: ['cancel', 'driver', 'decline', 'expire'],
  onPages: ['ask on a page', 'ask on another page', 'look after pages', 'other phone'],
  going: ['look away', 'leave and return', 'restart', 'sign out'],
  waiting: ['moment', 'half a minute', 'minutes'],
} as const;
type Act = (typeof acts)[keyof typeof acts][number];

/** What happens next, with the troubles that begin then. */
export type Event = {
  act: Act;
  /** On a page, they begin only with the last press, such as "Save", and not while a form is filled in. */
  late?: boolean;
} & Partial<Trouble>;

/** Two pages on which the people who share the phone write something, and what happens. */
export type Course = { pages: readonly [KindName, KindName]; events: readonly Event[] };

/** Plays one course of events, and fails with what must never be so. */
export async function play({ pages: [one, another], events }: Course) {
  closePages();
  startAnew();
  // An app remembers when somebody returned to it last.
  lookAway();
  forgetAll();
  const { role } = kinds[one];
  const people: [User, User] = [person(role, 'here'), person(role, 'here')];
  const isRiders = role === 'RIDER';
  if (isRiders) {
    for (const rider of people) {
      saveCard(rider.id, { brand: 'VISA', last4: '4081' });
      rider.emailVerified = true;
      agreeToAll(makeFamily(rider, 'Mokoena', [], 0));
    }
  }
  driverAt('here', 1);
  driverAt('here', 2);

  const start = await startOf(people, new Set([one, another]));
  const wishes: Wish[] = [];
  answered.listener = () => noteKept(wishes);

  const phone = createPhone();
  const orders: Order[] = [];
  let app = phone.start();
  let home: Home | undefined;
  let pages: ReturnType<typeof openPages> | undefined;
  let [who, next]: [User, User] = people;

  const time = async (seconds: number) => {
    await pass(seconds, passTime);
    pages?.look();
  };
  /** Starts something and lets a moment pass; it may go on for longer. */
  const begin = async (work?: Promise<unknown>) => {
    work?.catch(complain);
    await time(1);
  };

  /** A form is filled in and sent before time goes on; its answer may take longer. */
  const ask = async (page?: Promise<unknown>) => {
    await page;
    await begin();
  };

  let coming = noTrouble();
  const getDifficult = () => {
    phone.trouble = coming;
  };

  /** What the root does: whoever is signed in gets their home. */
  async function enter() {
    await begin(app.api.restore());
    if (!app.api.session) {
      // On a bad line, the app may try for half a minute; the person waits.
      await begin(app.api.login(who.email, ''));
      await time(app.api.session ? 0 : 40);
    }
    home?.close();
    pages?.close();
    home = pages = undefined;
    // If the app ended in the middle of a sign-out, whoever wanted to leave is still signed in.
    if (app.api.session?.user.id === next.id) [who, next] = [next, who];
    if (!app.api.session) return;
    pages = openPages(app, who, wishes);
    if (!isRiders) return;
    home = openHome(app, who, orders);
    await begin(home.home.restore());
    const { unreadable, ride, courier, share } = home.home.get();
    for (const order of orders) {
      const saved = [ride?.body.quote_id, courier?.body.fixed_quote_id, share?.quoteId].includes(order.quote);
      if (unreadable.length || order.rider !== who || saved) continue;
      // Whoever finds neither the request nor a ride takes it that nothing was ordered, and orders anew. What became of
      // a shared ride, only the phone's record tells.
      if (order.shared || (order.told === 'nothing' && !made(order).length)) order.told = 'not booked';
    }
  }
  async function restart() {
    app.end();
    app = phone.start();
    await enter();
  }
  const own = () => jobs.values().find((job) => job.rider_user_id === who.id && isActive(job));
  const anyJob = () => jobs.values().find(isActive);

  const doing: Record<Act, () => unknown> = {
    ride: () => begin(home?.bookRide('cash')),
    'card ride': () => begin(home?.bookRide('card')),
    'family ride': () => begin(home?.bookRide('family')),
    'shared ride': () => begin(home?.shareRide()),
    parcel: () => begin(home?.sendParcel()),
    'ask on a page': () => ask(pages?.ask(one, getDifficult)),
    'ask on another page': () => ask(pages?.ask(another, getDifficult)),
    'look after pages': () => ask(pages?.goOn()),
    'other phone': () => changeElsewhere(who, one, wishes),
    find: () => begin(home?.find()),
    retry: () => begin(home?.retry()),
    'close a request': () => begin(home?.closeRequest()),
    'leave a shared ride': () => begin(home?.leaveSharedRide()),
    async 'look away'() {
      lookAway();
      await begin();
    },
    'leave and return': enter,
    restart,
    async 'sign out'() {
      [who, next] = [next, who];
      const leave = () => {
        pages?.close();
        pages = undefined;
      };
      await begin(app.api.clear().finally(leave));
      await enter();
    },
    cancel() {
      const job = own();
      if (job) refusal(() => cancelByRider(who, job, cancelling(job)));
    },
    driver() {
      const job = anyJob();
      if (job) refusal(() => goOn(job));
      refusal(bringOn);
    },
    decline: () => answerNext(who, 'decline'),
    expire: () => refusal(() => hurry(who, 'quote')),
    moment: () => time(5),
    'half a minute': () => time(35),
    minutes: () => time(300),
  };

  await enter();
  for (const { act, late, ...trouble } of events) {
    coming = structuredClone({ ...noTrouble(), ...trouble });
    phone.trouble = late && act.startsWith('ask on') ? noTrouble() : coming;
    await doing[act]();
    if (!app.isRunning()) await restart();
    check();
  }

  // From now on all goes well; both people look after what they left behind.
  phone.trouble = coming = noTrouble();
  await time(60);
  for (const _ of people) {
    await restart();
    // A new password signs other phones out, which these find out with their next call.
    await begin(app.api.request('/v1/me'));
    if (!app.api.session) await enter();
    if (isRiders) await wayOn(home);
    for (const name of [one, another]) await wayOnOf(name);
    await doing['sign out']();
  }
  check();
  const unsaid = wishes.find(({ told }) => told === 'nothing');
  if (unsaid) throw new Error(`${unsaid.name}: the page never said what became of it.`);

  function check() {
    const wrong = [
      ...faultsInBooks(),
      ...[...jobs.values()].flatMap((job) => [...faultsOfRide(job), ...faultsOfMoney(job)]),
      ...orders.flatMap(faultsOfOrder),
      ...faultsOfWishes(wishes, start),
    ];
    if (wrong.length) throw new Error(wrong.join('; '));
  }

  /** However it went before, the page can be used, and shows what is so. */
  async function wayOnOf(name: KindName) {
    for (let attempt = 0; attempt < 4; attempt += 1) {
      const before = wishes.length;
      const may = await pages?.ask(name);
      for (let look = 0; look === 0 || pages?.isWaiting(); look += 1) {
        if (look > 20) throw new Error(`${name}: the page leads nowhere.`);
        if (look > 0) await ask(pages?.goOn());
        await time(10);
      }
      if (!may || wishes.slice(before).some(({ told }) => told !== 'done')) continue;
      return pages?.compare(name);
    }
    throw new Error(`${name}: nothing new can be asked for.`);
  }

  async function wayOn(home: Home | undefined) {
    if (!home) throw new Error('Nobody gets in.');
    const { get } = home.home;
    for (let attempt = 0; get().ride || get().courier || !get().restored; attempt += 1) {
      if (attempt > 20) throw new Error(`A saved request leads nowhere: ${JSON.stringify(get())}`);
      await begin([home.retry, home.find, home.closeRequest][attempt % 3]?.());
      await time(60);
    }
    // Half of those who still share a ride call it off; the others ride.
    for (let attempt = orders.length % 2; get().share; attempt += 1) {
      if (attempt > 20) throw new Error(`A shared ride never ends: ${JSON.stringify(get().share)}`);
      await begin(attempt % 2 ? home.find() : home.leaveSharedRide());
      refusal(bringOn);
      await time(60);
    }
    for (let job = own(); job; job = own()) await finish(job);
    await begin(home.bookRide('cash'));
    if (orders.at(-1)?.told !== 'booked') throw new Error('No new ride can be booked.');
  }

  async function finish(job: Job) {
    if (refusal(() => cancelByRider(who, job, cancelling(job))) === 'done') return;
    refusal(() => goOn(job));
    await time(5);
  }
}

const made = ({ quote }: Order) =>
  [...jobs.values()].filter((job) => job.quote_id === quote || job.courier_fixed_quote_id === quote);

/** Refusals are part of life; what the code itself gets wrong is not. */
function complain(error: unknown) {
  if (error instanceof TypeError || error instanceof RangeError) throw error;
}

function faultsOfOrder(order: Order): string[] {
  if (order.shared) return faultsOfSharing(order);
  const { rider, cents, card, told } = order;
  const [job, another] = made(order);
  if (!job) return told === 'booked' ? ['told of a booking that is none'] : [];
  const charged = entriesOf(`ride ${job.id}`).filter(({ amount_cents }) => amount_cents > 0);
  return [
    ...(another ? ['booked twice'] : []),
    ...(told === 'not booked' ? ['booked although the person was told otherwise'] : []),
    ...(job.rider_user_id === rider.id ? [] : ['booked for somebody else']),
    ...(job.quoted_total_cents === cents ? [] : ['another price']),
    ...(charged.length > (card ? 1 : 0) ? ['charged without consent, or twice'] : []),
    ...(charged.some(({ amount_cents }) => amount_cents !== cents) ? ['charged another amount'] : []),
  ];
}
