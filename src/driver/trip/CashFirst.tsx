import { Notice } from '../../ui/base/Notice';
import { money } from '../../ui/formats/money';

/** An offer covers the page that says how much cash the last rider owes. So the offer says it, too. */
export const CashFirst = ({ cents }: { cents: number }) => (
  <Notice
    mood="warn"
    icon="banknote"
    text={cents > 0 ? `Collect ${money(cents)} in cash from your last rider first.` : ''}
  />
);
