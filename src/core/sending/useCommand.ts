import { useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { type CommandRules, createCommand } from './command';

/**
 * One command machine for as long as the page stands. Give the page a `key` with the user's id, so that the next person
 * gets a new one. The page itself says when to `restore`: on opening, on return to the foreground.
 */
export function useCommand<C extends { requestId: string }, R>(rules: CommandRules<C, R>) {
  const [{ use, mount, command }] = useState(() => createForPage(rules));
  useLayoutEffect(() => use(rules));
  useLayoutEffect(mount, [mount]);
  const state = useSyncExternalStore(command.subscribe, command.get);
  const { get, restore, run, check, retry, finish } = command;
  return { ...state, get, restore, run, check, retry, finish };
}

function createForPage<C extends { requestId: string }, R>(first: CommandRules<C, R>) {
  let rules = first;
  let mounted = false;
  const isOpen = () => mounted && (rules.isOpen?.() ?? true);
  return {
    command: createCommand<C, R>(() => ({ ...rules, isOpen })),
    use(latest: CommandRules<C, R>) {
      rules = latest;
    },
    mount() {
      mounted = true;
      return () => {
        mounted = false;
      };
    },
  };
}
