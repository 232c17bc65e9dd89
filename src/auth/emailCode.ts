const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

export const cleanCode = (text: string) => digitsOf(text).slice(0, 6);
export const codeComplete = (text: string) => /^[0-9]{6}$/.test(text);

/**
 * The code and the cursor after one edit: `selection` is the part of `previous` that was replaced, `next` the whole
 * text after it. A pasted code replaces the whole field wherever it lands.
 */
export function editEmailCode(
  previous: string,
  next: string,
  selection: { start: number; end: number },
): { value: string; cursor: number } {
  const tail = Math.max(0, previous.length - selection.end);
  const inserted = digitsOf(next.slice(selection.start, Math.max(selection.start, next.length - tail)));
  if (inserted.length >= 6) return { value: inserted.slice(0, 6), cursor: 6 };
  const value = cleanCode(next);
  return { value, cursor: Math.max(0, value.length - tail) };
}
