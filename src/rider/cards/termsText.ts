/** The version of some terms, which breaks only between its words. */
export const termsText = (version: string) => version.replaceAll('_', '_\u200b');
