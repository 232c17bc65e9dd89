import { createContext, use, useLayoutEffect, useState } from 'react';
import { TextLink } from '../TextLink';

type Name = { title: string };

/** Takes the names of ways back from inner pages, and gives what takes one away again. */
const HeadContext = createContext<((name: Name) => () => void) | null>(null);

/**
 * For a page whose head has an arrow. That one takes every step back, so it is named after where the next one leads, and
 * no other arrow stands beside it. With the context around them, inner pages tell their names.
 */
export function useHeadArrow() {
  const [names, setNames] = useState<readonly Name[]>([]);
  const [take] = useState(() => (name: Name) => {
    setNames((all) => [...all, name]);
    return () => setNames((all) => all.filter((each) => each !== name));
  });
  return { name: names.at(-1)?.title, take };
}
export const HeadArrow = HeadContext.Provider;

/** Whether an arrow in the head is the way back from here; from an inner page it has the name given. */
export function useInHead(title?: string) {
  const take = use(HeadContext);
  useLayoutEffect(() => (title ? take?.({ title }) : undefined), [take, title]);
  return take !== null;
}

type Props = { title: string; onPress: () => void };

/** The way back from an inner page, where no arrow above it leads there. */
export const BackLink = (link: Props) => (useInHead(link.title) ? null : <TextLink icon="back" {...link} />);
