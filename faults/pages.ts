import type { User } from '../service/world.ts';
import type { Kind } from './kind.ts';
import { account } from './kinds/account.ts';
import { choices } from './kinds/choices.ts';
import { codes } from './kinds/codes.ts';
import { contacts } from './kinds/contacts.ts';
import { family } from './kinds/family.ts';
import { membership } from './kinds/membership.ts';
import { safety } from './kinds/safety.ts';
import { support } from './kinds/support.ts';
import { vehicles } from './kinds/vehicles.ts';
import { wallet } from './kinds/wallet.ts';
import { openPage } from './page.ts';
import type { Running } from './phone.ts';
import { settle } from './time.ts';

export const kinds = {
  ...contacts,
  ...choices,
  ...codes,
  ...account,
  ...safety,
  ...membership,
  ...family,
  ...support,
  ...vehicles,
  ...wallet,
} satisfies Record<string, Kind<unknown>>;
export type KindName = keyof typeof kinds;

/** What a person asked for on a page, what the page then said of it, and whether the service has ever kept it. */
export type Wish = {
  person: User;
  name: KindName;
  mark: string;
  told: 'nothing' | 'done' | 'refused' | 'unsaid';
  kept: boolean;
  /** The open page on which it was asked for, until that page says what became of it. */
  page?: Open | undefined;
  /** It was changed on the person's other phone. */
  elsewhere?: true;
};

type Open = ReturnType<typeof openPage>;

/** Where the phone keeps what was asked for. */
const savedAs = (name: KindName) => (typeof kinds[name].saved === 'string' ? kinds[name].saved : name);

/** The pages that a person has opened. */
export function openPages(app: Running, person: User, wishes: Wish[]) {
  const pages = new Map<KindName, Open>();
  const own = (name: KindName) => wishes.filter((wish) => wish.person === person && wish.name === name);
  const waiting = (name: KindName) => own(name).find(({ told }) => told === 'nothing');

  const inRecordOf = (name: KindName) =>
    wishes.filter(
      (wish) => wish.person === person && kinds[name].saved && savedAs(wish.name) === savedAs(name),
    );

  /** The page as it is now, and what it says and shows. */
  function read(name: KindName, mark = '') {
    const { said, shows } = kinds[name];
    const page = pages.get(name)?.shown();
    return {
      page,
      said: page ? said(page, mark) : 'busy',
      /** Absent until the page knows what is kept; nothing where it never shows it. */
      shows: page && (shows ? shows(page, person) : []),
    };
  }

  function look() {
    // Nobody sees the pages of somebody who has signed out.
    if (!app.isRunning() || app.api.session?.user.id !== person.id) return;
    for (const name of pages.keys()) {
      const wish = waiting(name);
      if (wish) hear(wish);
    }
  }

  function hear(wish: Wish) {
    const { name, mark } = wish;
    const { said, shows } = read(name, mark);
    if (
      said === 'news' &&
      wishes.every((each) => each.person !== person || (each.name === name && !each.elsewhere))
    )
      throw new Error(`${name}: the person’s own change is told as somebody else’s.`);
    // The page may speak of an earlier request, such as a top-up that the phone had saved before it was restarted.
    const isAnother = (each: Wish) => each !== wish && each.kept && each.told !== 'done';
    const earlier = said === 'done' && !wish.kept && inRecordOf(name).find(isAnother);
    if (earlier) [earlier.told, wish.told] = ['done', 'unsaid'];
    else if (said === 'done' || said === 'refused') wish.told = said;
    if (said !== 'busy' && said !== 'quiet') wish.page = undefined;
    if (!shows || !['quiet', 'failed', 'news'].includes(said)) return;
    if (kinds[name].shows && !shows.includes(mark) && wish.page === pages.get(name))
      throw new Error(`${name}: it came to nothing without a word.`);
    // Whoever comes back to a page that says nothing goes by what it shows, unless that was changed elsewhere since.
    const isSure = kinds[name].saved && !own(name).at(-1)?.elsewhere;
    wish.told = shows.includes(mark) ? 'done' : isSure ? 'refused' : 'unsaid';
  }

  async function open(name: KindName) {
    if (!pages.has(name))
      pages.set(
        name,
        openPage(() => kinds[name].page(app, person)),
      );
    await settle();
    look();
    const { page } = read(name);
    return page && !waiting(name) ? kinds[name].wish(page, wishes.length, person) : undefined;
  }

  return {
    look,
    close() {
      for (const page of pages.values()) page.close();
    },
    /** Something that was asked on these pages is still open. */
    isWaiting: () =>
      [...pages.keys()].some((name) => {
        const { said, shows } = read(name);
        return !shows || said === 'open' || waiting(name) !== undefined;
      }),

    /** Whether there was something to ask for, or nothing more is to be had. `onPress` is told of the last press. */
    async ask(name: KindName, onPress = () => {}): Promise<boolean> {
      let mark = await open(name);
      const { page, said } = read(name);
      if (mark === undefined && (said === 'done' || said === 'refused')) {
        // The person has read the outcome. They leave the page, and come back for the next request.
        kinds[name].finish?.(page);
        await settle();
        pages.get(name)?.close();
        pages.delete(name);
        mark = await open(name);
      }
      if (!mark) return mark === null;
      const steps = kinds[name].steps(mark, person);
      for (const [at, step] of steps.entries()) {
        const isLast = at === steps.length - 1;
        if (isLast) onPress();
        if (step(read(name).page) === false) return false;
        if (isLast) wishes.push({ person, name, mark, told: 'nothing', kept: false, page: pages.get(name) });
        await settle();
      }
      return true;
    },

    /** Presses what the pages offer to those who wait. */
    async goOn() {
      for (const name of pages.keys()) {
        const { page, said } = read(name);
        if (said === 'busy') continue;
        // The phone's store may have kept a request although it reported a failure; then the page still asks about it.
        for (const wish of said === 'open' ? inRecordOf(name) : [])
          if (wish.told === 'refused') wish.told = 'unsaid';
        // Whoever was refused may try the same again.
        const last = own(name).at(-1);
        if (said === 'refused' && !kinds[name].saved && last?.told === said) last.told = 'nothing';
        kinds[name].goOn(page, person);
      }
    },

    /** Fails if the page shows something else than what is so. */
    compare(name: KindName) {
      if (!kinds[name].shows) return;
      const [shows, kept] = [read(name).shows || [], kinds[name].kept(person)].map((marks) =>
        JSON.stringify(marks.toSorted()),
      );
      if (shows !== kept) throw new Error(`${name}: the page shows ${shows}, not ${kept}.`);
    },
  };
}

export function changeElsewhere(person: User, name: KindName, wishes: Wish[]) {
  const { elsewhere, kept } = kinds[name];
  if (!elsewhere) return;
  elsewhere(person);
  const [mark = ''] = kept(person);
  wishes.push({ person, name, mark, told: 'done', kept: true, elsewhere: true });
}

/** What a person's records held before anything was asked. */
type Start = { person: User; name: KindName; marks: readonly string[] };

export async function startOf(people: readonly User[], names: ReadonlySet<KindName>): Promise<Start[]> {
  const each = people.flatMap((person) => [...names].map((name) => ({ person, name })));
  for (const { person, name } of each) kinds[name].prepare?.(person);
  await settle();
  return each.map((one) => ({ ...one, marks: kinds[one.name].kept(one.person) }));
}

/** Noted after every call: of a switch that is turned on and off again, nothing would be left to see at the end. */
export function noteKept(wishes: readonly Wish[]) {
  for (const wish of wishes) wish.kept ||= kinds[wish.name].kept(wish.person).includes(wish.mark);
}

/** Whatever was kept was asked for, by this very person, and once; and the page told the truth about it. */
export function faultsOfWishes(wishes: readonly Wish[], start: readonly Start[]): string[] {
  noteKept(wishes);
  const faults = wishes.map(({ told, kept, ...wish }) => {
    if (told === 'done' && !kept) return `${wish.name}: told of what never came to be`;
    const isSame = (each: Wish) =>
      each.person === wish.person && each.name === wish.name && each.mark === wish.mark;
    if (told === 'refused' && kept && wishes.every((each) => !isSame(each) || each.told === 'refused'))
      return `${wish.name}: came to be although the person was told otherwise`;
    return '';
  });
  for (const { person, name, marks } of start) {
    const kept = kinds[name].kept(person);
    const asked = wishes.filter((each) => each.person === person && each.name === name);
    if (new Set(kept).size < kept.length) faults.push(`${name}: done twice`);
    if (kept.some((mark) => !marks.includes(mark) && asked.every((each) => each.mark !== mark)))
      faults.push(`${name}: nobody asked for that here`);
  }
  return faults.filter(Boolean);
}
