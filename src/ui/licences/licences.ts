import notices from './openSourceNotices.json';

export type OpenSourcePackage = {
  name: string;
  version: string;
  /** By its short name, as MIT. */
  license: string;
  notices: readonly { file: string; text: string }[];
};

/** The packages by others that are part of this app, in order of their names. The list is made with each build. */
export const openSourcePackages: readonly OpenSourcePackage[] = notices;

/** The packages that have all of the typed words in their name, version or licence. */
export function searchPackages(typed: string): readonly OpenSourcePackage[] {
  const words = typed.toLocaleLowerCase().split(/\s+/);
  return openSourcePackages.filter(({ name, version, license }) => {
    const text = `${name} ${version} ${license}`.toLocaleLowerCase();
    return words.every((word) => text.includes(word));
  });
}
