import { Notice } from '../../ui/base/Notice';
import { money } from '../../ui/formats/money';

/** Stands on what covers the page that says how much to collect for the last trip. */
export const CashFirst = ({ cents }: { cents: number }) => (
  <Notice
    mood="warn"
    icon="banknote"
    text={cents > 0 ? `Collect ${money(cents)} in cash from your last rider first.` : ''}
  />
);
