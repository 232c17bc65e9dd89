import { createElement, type ReactElement } from 'react';
import type { User } from '../service/world.ts';
import type { Running } from './phone.ts';

/**
 * What a page says of what was asked on it last; "quiet" when it rests and says nothing, "open" when it can't tell,
 * "failed" when it leaves that to what it shows, "news" when it says that somebody else changed it.
 */
export type Said = 'done' | 'refused' | 'busy' | 'open' | 'quiet' | 'failed' | 'news';

/**
 * One kind of write, as people meet it: the page on which they ask for it, and what the service keeps of it. Each thing
 * that is written goes by its mark: a name that nothing else has, such as "Friend 3", or the choice that holds from
 * then on, such as "push off".
 */
export type Kind<Page> = {
  role: User['role'];
  /** Gives the person what they need for it, such as a card to remove. */
  prepare?(person: User): void;
  page(app: Running, person: User): ReactElement;
  /**
   * The phone saves the request before it sends it, so that whoever comes back finds out what became of it. Kinds that
   * it saves in one place, such as all that is written to support, name that place.
   */
  saved?: boolean | string;
  /** The mark of what is asked for next. Absent while the page is busy; null once no card, say, is left to remove. */
  wish(page: Page, next: number, person: User): string | null | undefined;
  /** What is typed and pressed for it, one after another, until one of them gives false: then it can't be done now. */
  steps(mark: string, person: User): readonly ((page: Page) => unknown)[];
  said(page: Page, mark: string): Said;
  /** The marks of all that the page shows as kept; absent until the page has read it. */
  shows?(page: Page, person: User): readonly string[] | undefined | false;
  /** Presses what the page offers to those who still wait for an outcome, such as "Try again". */
  goOn(page: Page, person: User): unknown;
  /** Closes an outcome that stays until the person has read it. */
  finish?(page: Page): unknown;
  kept(person: User): readonly string[];
  /** The person changes it on another phone. */
  elsewhere?(person: User): void;
};

/** Courses treat all kinds alike; what a page holds is known only to its own kind. */
export const kindOf = <Page>(kind: Kind<Page>) => kind as Kind<unknown>;

/** A page that says "Refresh to check" doesn't know whether it was done; any other failure says that it wasn't. */
export const failed = (text: string): Said =>
  /refresh|check|confirm|interrupted/i.test(text) ? 'open' : 'refused';

export const switched = (choices: object): string[] =>
  Object.entries(choices).map(([name, on]) => `${name} ${on ? 'on' : 'off'}`);

/** "push on" becomes "push off". */
export const opposite = (mark = '') =>
  mark.endsWith(' on') ? mark.replace(/on$/, 'off') : mark.replace(/off$/, 'on');

type Hook<Props, Page> = { usePage: (props: Props) => Page; props: Props };
function Behind<Props, Page extends object>({ usePage, props }: Hook<Props, Page>) {
  // biome-ignore lint/nursery/useReactCompiler: Each page has one hook, for as long as it stands.
  return createElement<Page>('Behind', usePage(props));
}
/** A page for a hook that is tried without its views: it shows all that the hook gives. */
export const pageOf =
  <Props extends object, Page extends object>(usePage: (props: Props) => Page) =>
  (props: Props): ReactElement<Page> =>
    createElement(Behind<Props, Page>, { usePage, props }) as ReactElement<never>;
export type Behind<Open extends (props: never) => ReactElement> =
  ReturnType<Open> extends ReactElement<infer Page> ? Page : never;
