import { Notice } from '../../ui/base/Notice';
import { PickupButton } from '../../ui/kits/pickupKit';
import type { RiderSupport } from './useRiderSupport';

type Props = { support: RiderSupport; onCheck: () => void; onRetry: () => void };

/** What stands in the way of writing to support, and the way on. */
export function SavedSupportRequest({ support, onCheck, onRetry }: Props) {
  const mayCheck = support.ready && !support.action.busy;
  return (
    <>
      <Notice mood="bad" text={support.restoreError} />
      {support.pending ? (
        <Notice text="A support request is saved. Check its result before submitting another.">
          <PickupButton title="Check saved request" disabled={!mayCheck} onPress={onCheck} />
          {support.retryAllowed ? (
            <PickupButton title="Retry the same saved request" disabled={!mayCheck} onPress={onRetry} />
          ) : null}
        </Notice>
      ) : null}
      <Notice mood="bad" text={support.action.error} />
    </>
  );
}
