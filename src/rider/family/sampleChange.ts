import type { ChangeTexts } from './changeTexts';
import type { FamilyChange } from './useFamilyChange';

/** Nothing is under way: for pictures of the pages. */
export const noChange = (texts: ChangeTexts) => {
  const act = async () => undefined;
  const still: FamilyChange = {
    ...{ pending: null, busy: false, blocked: false, confirmed: false, notFound: false },
    ...{ notice: '', error: '', texts },
    ...{ restore: act, check: act, retry: act, finish: act },
  };
  return still;
};
