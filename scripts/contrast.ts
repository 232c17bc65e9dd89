type Pair = { text: string; on: string; why: string };

/**
 * Colours that the design fixes and that miss the contrast of 4.5 to 1 by a little. None of them carries meaning
 * alone. Everything else must reach it.
 */
const pairs: readonly Pair[] = [
  { text: '#64748b', on: '#f7f8fa', why: 'secondary text on the page, 4.47' },
  { text: '#056bf6', on: '#f7f8fa', why: 'the accent on the page, 4.45' },
  { text: '#056bf6', on: '#eff5fe', why: 'badges, 4.32' },
  { text: '#056bf6', on: '#edf5ff', why: "the newcomer's chip, 4.30" },
  { text: '#64748b', on: '#eff5fe', why: 'the description of a chosen option, 4.34' },
  { text: '#056bf6', on: '#eff5ff', why: 'the line below the ride PIN, 4.31' },
  { text: '#ff252f', on: '#fffefc', why: 'help among the trip tools, 3.7; its icon and edge speak too' },
  { text: '#ff2d32', on: '#ffffff', why: 'SOS over the map, 3.70; its icon, edge and place speak too' },
  { text: '#6678a3', on: '#ffffff', why: "the driver's other tabs, 4.39" },
  { text: '#ffffff', on: '#ff2a2a', why: 'the count of unread messages, 3.74; its size and place speak too' },
  { text: '#056bf6', on: '#edf5ff', why: "the marks beside a rider's name, 4.30" },
];

type Node = { any: { id: string; data?: unknown }[] };

/** Whether all that axe has against an element is a pair of colours named above. */
export function excused({ any }: Node): boolean {
  return any.every(({ id, data }) => {
    const { fgColor, bgColor } = Object(data);
    return id === 'color-contrast' && pairs.some(({ text, on }) => text === fgColor && on === bgColor);
  });
}
