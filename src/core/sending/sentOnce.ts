import type { CommandRules, CommandStore } from './command';

/** How a command is saved, sent and looked up, whatever page shows it. */
export type Way<C, R> = Pick<
  CommandRules<C, R>,
  'store' | 'send' | 'check' | 'settleOld' | 'verdict' | 'resend' | 'sendAfterClose' | 'clearAfterClose'
>;

type Port<C, R> = {
  send: (command: C) => Promise<R>;
  status: (command: C) => Promise<R | null>;
  /** Reads how things stand now, if that is enough to know what came of a saved command that this app can't read. */
  read?: () => Promise<unknown>;
};

/**
 * A command that is sent once; from then on its outcome is only asked for. An answer counts only if it belongs to this
 * very command.
 */
export function sentOnce<C, R>(
  store: CommandStore<C>,
  belongs: (answer: R, command: C) => boolean,
  port: Port<C, R> | undefined,
): Way<C, R> {
  const sure = (answer: R | undefined, command: C): R => {
    if (answer === undefined || !belongs(answer, command)) throw new Error('Nothing is confirmed.');
    return answer;
  };
  return {
    store,
    send: async (command) => sure(await port?.send(command), command),
    async check(command) {
      const answer = await port?.status(command);
      return answer ? sure(answer, command) : null;
    },
    ...(port?.read && { settleOld: port.read }),
    resend: false,
    sendAfterClose: true,
  };
}
