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
 * that is written goes by its mark: a name that nothing else has, or the choice that holds from then on.
 */
export type Kind<Page> = {
  role: User['role'];
  /** What has to be there before. */
  prepare?(person: User): void;
  page(app: Running, person: User): ReactElement;
  /** It is saved before it is sent, so whoever comes back finds out what became of it. Kinds may share one record. */
  saved?: boolean | string;
  /** What can be asked for, each time with another number. Absent while nothing can; null once there is nothing more. */
  wish(page: Page, next: number, person: User): string | null | undefined;
  /** What is typed and pressed for it, one after another, until one of them gives false: then it can't be done now. */
  steps(mark: string, person: User): readonly ((page: Page) => unknown)[];
  said(page: Page, mark: string): Said;
  /** Where the page shows what is kept; absent until it is known. */
  shows?(page: Page, person: User): readonly string[] | undefined | false;
  /** What the page offers to those whom it left waiting. */
  goOn(page: Page, person: User): unknown;
  /** An outcome that stays until the person has read it is put away. */
  finish?(page: Page): unknown;
  kept(person: User): readonly string[];
  /** The person changes it on another phone. */
  elsewhere?(person: User): void;
};

/** Only the kind itself knows its page. */
export const kindOf = <Page>(kind: Kind<Page>) => kind as Kind<unknown>;

/** Whoever is told to look first was refused nothing. */
export const failed = (text: string): Said =>
  /refresh|check|confirm|interrupted/i.test(text) ? 'open' : 'refused';

export const switched = (choices: object): string[] =>
  Object.entries(choices).map(([name, on]) => `${name} ${on ? 'on' : 'off'}`);

/** The other way round. */
export const opposite = (mark = '') =>
  mark.endsWith(' on') ? mark.replace(/on$/, 'off') : mark.replace(/off$/, 'on');

type Hook<Props, Page> = { usePage: (props: Props) => Page; props: Props };
function Behind<Props, Page extends object>({ usePage, props }: Hook<Props, Page>) {
  // biome-ignore lint/nursery/useReactCompiler: Each page has one hook, for as long as it stands.
  return createElement<Page>('Behind', usePage(props));
}
/** The page of a hook, with what that gives. */
export const pageOf =
  <Props extends object, Page extends object>(usePage: (props: Props) => Page) =>
  (props: Props): ReactElement<Page> =>
    createElement(Behind<Props, Page>, { usePage, props }) as ReactElement<never>;
export type Behind<Open extends (props: never) => ReactElement> =
  ReturnType<Open> extends ReactElement<infer Page> ? Page : never;
