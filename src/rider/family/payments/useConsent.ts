import { useState } from 'react';
import { useForeground } from '../../../core/useForeground';
import { useBack } from '../../../ui/layers/useBack';
import { hideKeyboard } from '../../../ui/page/keyboard';
import type { ReadingTexts } from '../FamilyFrame';
import type { FamilyChange } from '../useFamilyChange';
import type { ConsentChange } from './consents';
import { type ConsentRules, type Standing, type StandingProps, useStanding } from './useStanding';

/** What a family's owner can allow and take back, such as paying rides from their wallet, and its pages. */
export type Consent<D extends Standing, C extends ConsentChange, P extends string> = ConsentRules<D, C> & {
  /** `name` is what the back button that leads to the page calls it. */
  pages: Readonly<Record<P, { title: string; name?: string }>>;
  /** Names the page from which its first page opens. */
  host: string;
  texts: ReadingTexts & {
    /** A change that was made for another family. */
    elsewhere: string;
  };
};

/** One consent on the pages that show it, change it and tell what became of that. */
export function useConsent<D extends Standing, C extends ConsentChange, P extends string>(
  consent: Consent<D, C, P>,
  { first, ...props }: StandingProps<D> & { first: NoInfer<P> },
) {
  const [pages, setPages] = useState<readonly P[]>([first]);
  const [agreed, setAgreed] = useState(false);
  const { change, ...standing } = useStanding(consent, {
    ...props,
    onAnew: () => go([first]),
    onRead(data, same) {
      // An owner who agreed to something else hasn't agreed to this, even while their request is still saved.
      if (!same) setAgreed(false);
      props.onRead?.(data, same);
    },
  });
  useForeground(
    () => undefined,
    () => consent.stays || setAgreed(false),
  );

  /** Whoever goes to another page hasn't agreed to anything there. */
  function go(next: readonly P[]) {
    hideKeyboard();
    setAgreed(false);
    setPages(next);
  }
  function back() {
    if (pages.length === 1) return false;
    go(pages.slice(0, -1));
    return true;
  }
  useBack(back);

  const saved: FamilyChange = {
    ...change,
    restore() {
      if (change.blocked) go([first]);
      return change.restore();
    },
  };
  const { pending } = change;
  return {
    ...standing,
    change: saved,
    elsewhere: pending && pending.familyId !== props.familyId ? consent.texts.elsewhere : undefined,
    page: pages.at(-1) ?? first,
    below: pages.at(-2),
    agreed,
    onAgree: setAgreed,
    onOpen(page: P) {
      if (pages.at(-1) === page) return;
      change.say({});
      go([...pages, page]);
    },
    onPrevious: back,
  };
}
