import { createContext, type Dispatch, type SetStateAction, use, useLayoutEffect } from 'react';
import { TextLink } from '../TextLink';

/**
 * A page gives this to what stands on it if the arrow in its head takes every step back. Inner pages then add what their
 * way back is called, the head shows the last of these names on its arrow, and no second arrow stands beside it.
 */
export const BackNames = createContext<Dispatch<SetStateAction<readonly string[]>> | null>(null);

/** Whether the arrow in the head is the way back from here. An inner page names it. */
export function useInHead(name?: string) {
  const change = use(BackNames);
  useLayoutEffect(() => {
    if (!name || !change) return undefined;
    change((all) => [...all, name]);
    return () => change((all) => all.filter((each) => each !== name));
  }, [change, name]);
  return change !== null;
}

type Props = { title: string; onPress: () => void };

/** The way back from an inner page, where no arrow above it leads there. */
export const BackLink = (link: Props) => (useInHead(link.title) ? null : <TextLink icon="back" {...link} />);
