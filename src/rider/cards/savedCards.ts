import * as v from 'valibot';
import { areUnique, revision, uuid } from '../../core/answers';
import { localStore } from '../../core/localStore';
import { type CommandStore, commandStore } from '../../core/sending/command';

/** Cash is a way to pay, but never a saved card. */
const cardId = v.pipe(
  v.string(),
  v.minLength(1),
  v.maxLength(160),
  v.check((id) => id.toUpperCase() !== 'CASH'),
);

/** All that the app ever knows of a card. Its number is typed on the card service's own page. */
const cardSchema = v.object({
  id: cardId,
  brand: v.picklist(['VISA', 'MASTERCARD', 'AMEX', 'OTHER']),
  last4: v.pipe(v.string(), v.regex(/^\d{4}$/)),
  isDefault: v.boolean(),
  /** It can't pay any more, only be removed. */
  expired: v.optional(v.boolean()),
});
export type WalletCard = v.InferOutput<typeof cardSchema>;

/** The cards that may be charged. */
export const usableCards = (cards: readonly WalletCard[]) => cards.filter(({ expired }) => !expired);

export const validWalletCards = (value: unknown): value is WalletCard[] => v.is(v.array(cardSchema), value);

const snapshotSchema = v.pipe(
  v.object({
    owner: v.string(),
    /** Names this state of the list: another list has another one. */
    revision,
    /** False while saved cards can't be managed. */
    connected: v.boolean(),
    cards: v.pipe(
      v.array(cardSchema),
      v.check((cards) => areUnique(cards.map(({ id }) => id))),
      v.check((cards) => cards.filter(({ isDefault }) => isDefault).length <= 1),
    ),
    autoRefill: v.object({
      enabled: v.boolean(),
      cardId: v.nullable(cardId),
      /** A charge that is still under way. */
      inFlight: v.nullable(v.picklist(['PROCESSING', 'PENDING'])),
    }),
  }),
  v.check(({ cards, autoRefill }) => !autoRefill.enabled || cards.some(({ id }) => id === autoRefill.cardId)),
);
/** The rider's saved cards at one moment. */
export type CardSnapshot = v.InferOutput<typeof snapshotSchema>;

const commandSchema = v.pipe(
  v.object({
    owner: v.string(),
    requestId: uuid,
    /** The list on which the rider chose. */
    expectedRevision: revision,
    cardIds: v.pipe(v.array(cardId), v.minLength(1), v.check(areUnique)),
    /** The default card once the removal is done. */
    nextDefaultCardId: v.nullable(cardId),
  }),
  v.check(({ cardIds, nextDefaultCardId }) => !cardIds.some((id) => id === nextDefaultCardId)),
);
/** One removal of cards, as the rider confirmed it. */
export type CardRemovalCommand = v.InferOutput<typeof commandSchema>;

export type CardRemovalResult = CardRemovalCommand & {
  /** PENDING leaves the outcome open; FAILED says that the cards which are still there will stay. */
  status: 'PENDING' | 'REMOVED' | 'FAILED';
  snapshot: CardSnapshot;
  reference?: string;
};

/** The way to the card service. */
export type CardManagementPort = {
  read(): Promise<CardSnapshot>;
  /** The cards by which booked rides are to be paid. */
  inUse?(): Promise<readonly string[]>;
  remove(command: CardRemovalCommand): Promise<CardRemovalResult>;
  /**
   * Null while there is nothing to report. A removal that never arrived must have FAILED in the end: until then the
   * rider can remove no other card.
   */
  status(command: CardRemovalCommand): Promise<CardRemovalResult | null>;
};

export const validCardSnapshot = (value: unknown, owner: string): value is CardSnapshot =>
  v.is(snapshotSchema, value) && value.owner === owner;

export const validCardRemovalCommand = (value: unknown, owner: string): value is CardRemovalCommand =>
  v.is(commandSchema, value) && value.owner === owner;

const defaultCardId = ({ cards }: CardSnapshot) => cards.find(({ isDefault }) => isDefault)?.id ?? null;
const holds = ({ cards }: CardSnapshot, cardId: string) => cards.some(({ id }) => id === cardId);

/** Whether one of the cards pays for automatic refills, and so must stay. */
export const cardRemovalGuard = ({ autoRefill }: CardSnapshot, cardIds: readonly string[]): boolean =>
  autoRefill.enabled && cardIds.some((id) => id === autoRefill.cardId);

/** Whether the removal fits the list that is shown now. */
export function canRemoveCards(snapshot: CardSnapshot | null, command: CardRemovalCommand): boolean {
  const { owner, cardIds, nextDefaultCardId: next } = command;
  if (!validCardSnapshot(snapshot, owner) || !validCardRemovalCommand(command, owner)) return false;
  const current = defaultCardId(snapshot);
  return (
    snapshot.connected &&
    snapshot.revision === command.expectedRevision &&
    cardIds.every((id) => holds(snapshot, id)) &&
    !cardRemovalGuard(snapshot, cardIds) &&
    (next === null || holds(snapshot, next)) &&
    // The default moves only when its card goes.
    (current === null || current === next || cardIds.includes(current))
  );
}

const resultSchema = v.object({
  status: v.picklist(['PENDING', 'REMOVED', 'FAILED']),
  reference: v.optional(v.pipe(v.string(), v.maxLength(160))),
  snapshot: v.unknown(),
});

/** Whether an answer belongs to the removal, and its list bears out what it says. */
export function matchingCardRemoval(
  answer: unknown,
  command: CardRemovalCommand,
): answer is CardRemovalResult {
  const { owner, cardIds, expectedRevision, nextDefaultCardId } = command;
  if (!v.is(resultSchema, answer) || !validCardRemovalCommand(answer, owner)) return false;
  const { status, snapshot } = answer;
  const isSame =
    answer.requestId === command.requestId &&
    answer.expectedRevision === expectedRevision &&
    answer.nextDefaultCardId === nextDefaultCardId &&
    answer.cardIds.length === cardIds.length &&
    cardIds.every((id) => answer.cardIds.includes(id));
  if (!isSame || !validCardSnapshot(snapshot, owner) || !snapshot.connected) return false;

  if (status === 'FAILED') return cardIds.some((id) => holds(snapshot, id));
  if (status === 'PENDING') return true;
  return (
    snapshot.revision !== expectedRevision &&
    !cardIds.some((id) => holds(snapshot, id)) &&
    defaultCardId(snapshot) === nextDefaultCardId
  );
}

const brands: Readonly<Record<string, string>> = {
  VISA: 'Visa',
  MASTERCARD: 'Mastercard',
  AMEX: 'American Express',
};
export const cardBrand = (brand: string): string => brands[brand] ?? 'Card';
export const cardLabel = ({ brand, last4 }: { brand: string; last4: string }): string =>
  `${cardBrand(brand)} ending ${last4}`;

/** The one removal that a rider may have under way. */
export function cardRemovalStore(owner: string, store = localStore): CommandStore<CardRemovalCommand> {
  const refusal = 'Invalid card removal request';
  return commandStore(
    `vuro.rider.cards.${owner}.pending.v1`,
    v.pipe(
      commandSchema,
      v.check((command) => command.owner === owner),
    ),
    { unreadable: refusal, invalid: refusal },
    store,
  );
}
