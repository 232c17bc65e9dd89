import { articles } from './articles';
import { faqs } from './faqs';
import type { GuideCategory, GuideEntry, GuideKind } from './guideEntry';
import { guides } from './guides';

export const guideEntries: readonly GuideEntry[] = [...faqs, ...guides, ...articles];

const plain = (text: string) => text.toLowerCase().replaceAll('’', "'");
const texts = new Map(
  guideEntries.map((entry) => {
    const { title, summary, category, content, words } = entry;
    const about = plain([title, summary, category, words].join(' '));
    return [entry, { about: ` ${about}`, all: ` ${about} ${plain(content.join(' '))}` }];
  }),
);

/** They say nothing about what somebody looks for. */
const small = new Set(
  "a an and are at be but by can can't cannot could did do does don't for from get got has have how i i'm if in is it its me my of on or our should so that the their them there they this to up vuro was we what what's when where which who why will with won't would you your".split(
    ' ',
  ),
);

/** "Renewing" is looked for as "renew", "payments" as "payment". */
const stem = (word: string) => (word.length > 4 ? word.replace(/(?:ing|ed|s)$/, '') : word);

type GuideFilter = { kind?: GuideKind | null; category?: GuideCategory | null };

/**
 * The entries in which the question stands as it was typed. When it stands in none, people have asked in words of their
 * own: then those that hold the most of these, above all in what they are about.
 */
export function findGuides(query: string, { kind, category }: GuideFilter = {}): readonly GuideEntry[] {
  const open = guideEntries.filter(
    (entry) => (!kind || entry.kind === kind) && (!category || entry.category === category),
  );
  const asked = plain(query.trim().replace(/[?!.]+$/, ''));
  const exact = open.filter((entry) => texts.get(entry)?.all.includes(asked));
  if (exact.length > 0) return exact;

  const words = asked
    .split(/[^\p{L}\d'-]+/u)
    .filter((word) => word && !small.has(word))
    .map((word) => ` ${stem(word)}`);
  const scores = open.map((entry) => {
    const { about = '', all = '' } = texts.get(entry) ?? {};
    return words.reduce((sum, word) => sum + (about.includes(word) ? 3 : all.includes(word) ? 1 : 0), 0);
  });
  const best = Math.max(0, ...scores);
  return open.filter((_, at) => (scores[at] ?? 0) > best / 2);
}
