import type { IconName } from '../ui/Icon';

const kinds: [icon: IconName, words: RegExp][] = [
  ['navigation', /airport|station|rail|bus|transit/],
  ['help', /hospital|clinic|medical|doctor|pharmacy/],
  ['work', /mall|shop|retail|store/],
  ['home', /hotel|lodging/],
];

export function placeIcon(maki?: string, categories: readonly string[] = []): IconName {
  const text = [maki, ...categories].join(' ').toLowerCase();
  return kinds.find(([, words]) => words.test(text))?.[0] ?? 'pin';
}
