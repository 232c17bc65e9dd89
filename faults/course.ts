import { cancelling, driverAt, faults as faultsOfRide, goOn, person, refusal } from '../e2e/rideCourse.ts';
import { faultsOfMoney } from '../e2e/rideMoney.ts';
import { forgetAll } from '../service/core/store.ts';
import { cardsOf, saveCard } from '../service/money/cards.ts';
import { answerNext } from '../service/money/charges.ts';
import { entriesOf, faultsInBooks } from '../service/money/ledger.ts';
import { cancelByRider } from '../service/trip/ending.ts';
import { hurry } from '../service/trip/hurry.ts';
import { passTime } from '../service/trip/time.ts';
import { isActive, type Job, jobs, type User } from '../service/world.ts';
import { closePages, lookAway } from './page.ts';
import { changeElsewhere, faultsOfPermissions, foundFamily, type Permission } from './permission.ts';
import { type Home, type Order, openHome } from './person.ts';
import { createPhone, noTrouble, type Trouble } from './phone.ts';
import { refillFrom } from './refills.ts';
import { bringOn, faultsOfSharing } from './sharedRide.ts';
import { faultsOfQuestions, type Question } from './support.ts';
import { pass, startAnew } from './time.ts';
import { faultsOfWishes, type Wish } from './wallet.ts';

/** What may happen, by how much of a course each kind makes up. */
export const acts = {
  asking: [
    'ride',
    'card ride',
    'shared ride',
    'parcel',
    'remove a card',
    'add money',
    'refill',
    'no refill',
    'choose a profile',
    'ask for access',
    'ask support',
    'permission',
  ],
  lookingAfter: [
    'find',
    'retry',
    'check',
    'finish',
    'leave a shared ride',
    'look for the question',
    'look after it',
  ],
  going: ['look away', 'leave and return', 'restart', 'sign out'],
  waiting: ['moment', 'half a minute', 'minutes'],
  elsewhere: ['cancel', 'driver', 'decline', 'expire', 'other phone'],
} as const;
type Act = (typeof acts)[keyof typeof acts][number];

/** What happens next, with the troubles that begin then. */
export type Event = { act: Act } & Partial<Trouble>;

/** Plays one course of events, and fails with what must never be so. */
export async function play(events: readonly Event[]) {
  closePages();
  startAnew();
  forgetAll();
  const people: [User, User] = [person('RIDER', 'here'), person('RIDER', 'here')];
  for (const rider of people) refillFrom(rider, saveCard(rider.id, { brand: 'VISA', last4: '4081' }));
  people.forEach(foundFamily);
  driverAt('here', 1);
  driverAt('here', 2);

  const phone = createPhone();
  const orders: Order[] = [];
  const wishes: Wish[] = [];
  const questions: Question[] = [];
  const permissions: Permission[] = [];
  let app = phone.start();
  let home: Home | undefined;
  let [who, next]: [User, User] = people;

  const time = async (seconds: number) => {
    await pass(seconds, passTime);
    home?.wallet.look();
    home?.permission.look();
  };
  /** Starts something and lets a moment pass; it may go on for longer. */
  const begin = async (work?: Promise<unknown>) => {
    work?.catch(complain);
    await time(1);
  };

  /** A page is filled in within a moment; what is asked on it goes on. */
  const ask = async (page?: Promise<unknown>) => {
    await page;
    await begin();
  };

  /** What the root does: whoever is signed in gets their home. */
  async function enter() {
    await begin(app.api.restore());
    if (!app.api.session) {
      // Signing in takes as long as it takes.
      await begin(app.api.login(who.email, ''));
      await time(app.api.session ? 0 : 40);
    }
    home?.close();
    home = undefined;
    // A sign-out that never came to its end leaves the phone with whom it had.
    if (app.api.session?.user.id === next.id) [who, next] = [next, who];
    if (!app.api.session) return;
    home = openHome(app, who, orders, wishes, questions, permissions);
    await begin(home.home.restore());
    await begin(home.support.restore());
    const { unreadable, ride, courier, share } = home.home.get();
    for (const order of orders) {
      const saved = [ride?.body.quote_id, courier?.body.fixed_quote_id, share?.quoteId].includes(order.quote);
      if (unreadable.length || order.rider !== who || saved) continue;
      // Who finds no trace of a request takes it that there is none, and asks again. Only the phone knows shared rides.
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
    ride: () => begin(home?.bookRide(false)),
    'card ride': () => begin(home?.bookRide(true)),
    'shared ride': () => begin(home?.shareRide()),
    parcel: () => begin(home?.sendParcel()),
    'remove a card': () => ask(home?.wallet.removeCard()),
    'add money': () => ask(home?.wallet.addMoney()),
    refill: () => ask(home?.wallet.changeRefill(true)),
    'no refill': () => ask(home?.wallet.changeRefill(false)),
    'choose a profile': () => ask(home?.wallet.chooseProfile()),
    'ask for access': () => ask(home?.wallet.askForAccess()),
    check: () => begin(home?.wallet.check()),
    finish: () => begin(home?.wallet.finish()),
    'ask support': () => begin(home?.support.write()),
    'look for the question': () => begin(home?.support.goOn()),
    permission: () => ask(home?.permission.change()),
    'look after it': () => begin(home?.permission.goOn()),
    'other phone': () => changeElsewhere(who),
    find: () => begin(home?.find()),
    retry: () => begin(home?.retry()),
    'leave a shared ride': () => begin(home?.leaveSharedRide()),
    async 'look away'() {
      lookAway();
      await begin();
    },
    'leave and return': enter,
    restart,
    async 'sign out'() {
      [who, next] = [next, who];
      await begin(app.api.clear());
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
  for (const { act, ...trouble } of events) {
    phone.trouble = structuredClone({ ...noTrouble(), ...trouble });
    await doing[act]();
    if (!app.isRunning()) await restart();
    check(orders, wishes, questions);
    checkPermissions();
  }

  // From now on all goes well; both people look after what they left behind.
  phone.trouble = noTrouble();
  await time(60);
  for (const _ of people) {
    await restart();
    await wayOn(home);
    await doing['sign out']();
  }
  check(orders, wishes, questions);
  checkPermissions();
  if (permissions.some(({ told }) => told === 'nothing'))
    throw new Error('The family’s page never said what became of it.');
  if (wishes.some(({ told }) => told === 'nothing'))
    throw new Error('The wallet never said what became of it.');
  if (questions.some(({ told }) => told === 'nothing'))
    throw new Error('What was written to support is lost.');

  function checkPermissions() {
    const wrong = faultsOfPermissions(people, permissions);
    if (wrong.length) throw new Error(wrong.join('; '));
  }

  async function wayOn(home: Home | undefined) {
    if (!home) throw new Error('Nobody gets in.');
    const { get } = home.home;
    for (let attempt = 0; get().ride || get().courier || !get().restored; attempt += 1) {
      if (attempt > 20) throw new Error(`A saved request leads nowhere: ${JSON.stringify(get())}`);
      await begin(attempt % 2 ? home.find() : home.retry());
      await time(60);
    }
    // Half of those who still share a ride call it off; the others ride.
    for (let attempt = orders.length % 2; get().share; attempt += 1) {
      if (attempt > 20) throw new Error(`A shared ride never ends: ${JSON.stringify(get().share)}`);
      await begin(attempt % 2 ? home.find() : home.leaveSharedRide());
      refusal(bringOn);
      await time(60);
    }
    for (let attempt = 0; home.wallet.isWaiting(); attempt += 1) {
      if (attempt > 20) throw new Error('The wallet waits for ever.');
      await begin(attempt % 2 ? home.wallet.finish() : home.wallet.check());
      await time(10);
    }
    for (let attempt = 0; home.support.isWaiting(); attempt += 1) {
      if (attempt > 20) throw new Error('A question to support leads nowhere.');
      await begin(home.support.goOn());
      await time(10);
    }
    for (let attempt = 0; home.permission.isWaiting(); attempt += 1) {
      if (attempt > 20) throw new Error('A permission leads nowhere.');
      await begin(home.permission.goOn());
      await time(10);
    }
    await ask(home.permission.change());
    await time(10);
    if (permissions.at(-1)?.told !== 'done') throw new Error('The owner can’t change a permission.');
    await ask(home.wallet.changeRefill(true));
    await ask(home.wallet.changeRefill(false));
    if (cardsOf(who).length && wishes.at(-1)?.told !== 'done')
      throw new Error('Refills can’t be turned off.');
    for (let job = own(); job; job = own()) await finish(job);
    await begin(home.bookRide(false));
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

function check(orders: Order[], wishes: Wish[], questions: Question[]) {
  const wrong = [
    ...faultsInBooks(),
    ...faultsOfWishes(wishes),
    ...faultsOfQuestions(questions),
    ...[...jobs.values()].flatMap((job) => [...faultsOfRide(job), ...faultsOfMoney(job)]),
  ];
  for (const order of orders) {
    const { rider, cents, card, told } = order;
    if (order.shared) {
      wrong.push(...faultsOfSharing(order));
      continue;
    }
    const [job, another] = made(order);
    if (another) wrong.push('booked twice');
    if (told === 'booked' && !job) wrong.push('told of a booking that is none');
    if (told === 'not booked' && job) wrong.push('booked although the person was told otherwise');
    if (!job) continue;
    if (job.rider_user_id !== rider.id) wrong.push('booked for somebody else');
    if (job.quoted_total_cents !== cents) wrong.push('another price');
    const charged = entriesOf(`ride ${job.id}`).filter(({ amount_cents }) => amount_cents > 0);
    if (charged.length > (card ? 1 : 0)) wrong.push('charged without consent, or twice');
    if (charged.some(({ amount_cents }) => amount_cents !== cents)) wrong.push('charged another amount');
  }
  if (wrong.length) throw new Error(wrong.join('; '));
}
