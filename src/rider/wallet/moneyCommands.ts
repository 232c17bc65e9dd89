import type { CommandRules, CommandStore } from '../../core/command';
import {
  type CardManagementPort,
  type CardRemovalCommand,
  type CardRemovalResult,
  matchingCardRemoval,
} from '../cards/savedCards';
import { type AutoRefillAnswer, type AutoRefillCommand, settlesAutoRefill } from './autoRefill';
import type { AutoRefillPort } from './autoRefillStore';
import {
  type FundingPort,
  type FundingRequest,
  type FundingResult,
  fundingConfirmed,
  matchingFundingResult,
} from './funding';

// How each write of the wallet goes its way, whatever page shows it. Each is sent once; from then on its outcome is
// only asked for.

type Way<C, R> = Pick<
  CommandRules<C, R>,
  'store' | 'send' | 'check' | 'verdict' | 'resend' | 'sendAfterClose' | 'clearAfterClose'
>;

/** An answer counts only if it belongs to this very command. */
function onceBy<C, R>(
  store: CommandStore<C>,
  belongs: (answer: R, command: C) => boolean,
  port: { send: (command: C) => Promise<R>; status: (command: C) => Promise<R | null> } | undefined,
) {
  const sure = (answer: R | undefined, command: C): R => {
    if (answer === undefined || !belongs(answer, command)) throw new Error('Nothing is confirmed.');
    return answer;
  };
  return {
    store,
    send: async (command: C) => sure(await port?.send(command), command),
    async check(command: C) {
      const answer = await port?.status(command);
      return answer ? sure(answer, command) : null;
    },
    resend: false,
    sendAfterClose: true,
  };
}

export const cardRemoval = (
  store: CommandStore<CardRemovalCommand>,
  port: CardManagementPort | undefined,
): Way<CardRemovalCommand, CardRemovalResult> => ({
  ...onceBy(
    store,
    matchingCardRemoval,
    port && { send: (command) => port.remove(command), status: (command) => port.status(command) },
  ),
  verdict: ({ status }) => (status === 'PENDING' ? 'open' : 'hold'),
});

/** Nothing more can become of it. */
export const isFinalTopUp = (result: FundingResult | null) =>
  fundingConfirmed(result) || result?.retryAllowed === true;

export const topUp = (
  store: CommandStore<FundingRequest>,
  port: FundingPort | undefined,
): Way<FundingRequest, FundingResult> => ({
  ...onceBy(
    store,
    matchingFundingResult,
    port && { send: (command) => port.submit(command), status: (command) => port.status(command) },
  ),
  verdict: (result) => (isFinalTopUp(result) ? 'hold' : 'open'),
});

export const refillChange = (
  store: CommandStore<AutoRefillCommand>,
  port: AutoRefillPort | undefined,
): Way<AutoRefillCommand, AutoRefillAnswer> => ({
  ...onceBy(
    store,
    settlesAutoRefill,
    port && { send: (command) => port.save(command), status: (command) => port.status(command) },
  ),
  clearAfterClose: () => true,
});
