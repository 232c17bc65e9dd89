import { articles } from './articles';
import { faqs } from './faqs';
import type { GuideCategory, GuideEntry, GuideKind } from './guideEntry';
import { guides } from './guides';

export const guideEntries: readonly GuideEntry[] = [...faqs, ...guides, ...articles];

const plain = (text: string) => text.toLowerCase().replaceAll('’', "'");
const texts = new Map(
  guideEntries.map((entry) => {
    const { title, summary, category, content, words } = entry;
    return [entry, plain([title, summary, category, ...content, words].join(' '))];
  }),
);

type GuideFilter = { kind?: GuideKind | null; category?: GuideCategory | null };

/** The entries that hold the text as it was typed. Word by word, a driver would find nearly all of them. */
export function findGuides(query: string, { kind, category }: GuideFilter = {}): readonly GuideEntry[] {
  const asked = plain(query.trim());
  return guideEntries.filter(
    (entry) =>
      (!kind || entry.kind === kind) &&
      (!category || entry.category === category) &&
      texts.get(entry)?.includes(asked),
  );
}
