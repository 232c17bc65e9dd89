import type { CommandStore } from '../../core/sending/command';
import { sentOnce, type Way } from '../../core/sending/sentOnce';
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

// How the wallet's changes are sent and looked up, the same on every page.

export const cardRemoval = (
  store: CommandStore<CardRemovalCommand>,
  port: CardManagementPort | undefined,
): Way<CardRemovalCommand, CardRemovalResult> => ({
  ...sentOnce(
    store,
    matchingCardRemoval,
    port && {
      send: (command) => port.remove(command),
      status: (command) => port.status(command),
      read: () => port.read(),
    },
  ),
  // A failed removal is forgotten at once: who reads that their cards stay must not lose them to another page.
  verdict: ({ status }) => (({ PENDING: 'open', FAILED: 'show', REMOVED: 'hold' }) as const)[status],
});

/** The money is in the wallet, or was never taken. */
export const isFinalTopUp = (result: FundingResult | null) =>
  fundingConfirmed(result) || result?.retryAllowed === true;

export const topUp = (
  store: CommandStore<FundingRequest>,
  port: FundingPort | undefined,
): Way<FundingRequest, FundingResult> => ({
  ...sentOnce(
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
  ...sentOnce(
    store,
    settlesAutoRefill,
    port && {
      send: (command) => port.save(command),
      status: (command) => port.status(command),
      read: () => port.read(),
    },
  ),
  clearAfterClose: () => true,
});
