import { createContext, type Dispatch, type SetStateAction, use, useLayoutEffect } from 'react';
import { TextLink } from '../TextLink';

/**
 * Lets a page have one arrow, in its head, for every step back: a driver who reads a guide goes back to the list of
 * guides by it, and then to the menu. Each inner page adds what its way back is called, and the arrow has the last name.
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
