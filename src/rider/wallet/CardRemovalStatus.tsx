import { Notice } from '../../ui/base/Notice';
import { FundingButton } from '../../ui/kits/FundingButton';
import { Outcome, OutcomeText, WalletPage } from '../../ui/kits/WalletPage';
import { cardLabel } from '../cards/savedCards';
import type { CardManager } from './useCardManager';

type Props = Pick<CardManager, 'busy' | 'result' | 'error' | 'canCheck' | 'onBack' | 'onCheck' | 'onDone'>;

/** A removal that was sent, until the rider has seen what became of it. */
export function CardRemovalStatus({ busy, result, error, canCheck, onBack, onCheck, onDone }: Props) {
  const status = result?.status ?? 'PENDING';
  const left = result?.snapshot.cards.filter(({ id }) => result.cardIds.includes(id)) ?? [];
  const gone = (result?.cardIds.length ?? 0) - left.length;
  const next = result?.snapshot.cards.find(({ isDefault }) => isDefault);
  const texts = {
    REMOVED: {
      mark: 'check',
      title: 'Cards removed',
      text: 'Your saved cards have been updated. Previous receipts and transaction history are kept.',
    },
    FAILED: {
      mark: 'alert',
      title: 'Removal not completed',
      text: gone
        ? 'The service did not remove all of these cards. Review the latest card list before trying again.'
        : 'The service confirmed that these cards were not removed. Review the latest card list before trying again.',
    },
    PENDING: {
      mark: 'clock',
      title: busy ? 'Removing cards…' : 'Removal not confirmed',
      text: 'Keep this request saved. Check its status before starting another removal.',
    },
  } as const;
  const { mark, title, text } = texts[status];
  return (
    <WalletPage
      title="Manage cards"
      backLabel="Back to previous screen"
      onBack={onBack}
      news={`${status} ${error}`}
      footer={
        status === 'PENDING' ? (
          <>
            <FundingButton
              title={busy ? 'Checking removal…' : 'Check removal status'}
              busy={busy}
              disabled={!busy && !canCheck}
              onPress={onCheck}
            />
            <FundingButton title="Back to previous screen" secondary onPress={onBack} />
          </>
        ) : (
          <FundingButton title={status === 'REMOVED' ? 'Done' : 'Back to card selection'} onPress={onDone} />
        )
      }
    >
      <Outcome mark={mark} busy={busy} title={title}>
        <OutcomeText text={text} />
        {result && left.length > 0 && (gone > 0 || status === 'PENDING') ? (
          <OutcomeText
            text={`${status === 'PENDING' ? 'Removed so far' : 'Removed'}: ${gone} of ${result.cardIds.length}. Still saved: ${left.map(cardLabel).join(', ')}.`}
          />
        ) : null}
        {status === 'REMOVED' ? (
          <OutcomeText
            text={
              next
                ? `Default: ${cardLabel(next)}.`
                : 'No saved default card. Choose a payment method when paying.'
            }
          />
        ) : null}
        {result?.reference ? <OutcomeText text={`Reference: ${result.reference}`} /> : null}
      </Outcome>
      {result?.snapshot.autoRefill.inFlight ? (
        <Notice
          icon="info"
          text="An auto-refill is already processing or pending. Removing a saved card does not cancel that charge."
        />
      ) : null}
      <Notice mood="bad" text={error} />
    </WalletPage>
  );
}
