// Puts the licences of all packages in a bundle into that bundle. Which they are is known only once it is put together.
const { readdirSync, readFileSync } = require('node:fs');
const { dirname, join } = require('node:path');

/** The list that the app shows; it is empty in the source. */
const list = join('src', 'ui', 'licences', 'openSourceNotices.json');
const home = /^.*[\\/]node_modules[\\/](?:@[^\\/]+[\\/])?[^\\/]+/;

const noticesIn = (folder) =>
  readdirSync(folder)
    .filter((file) => /^(licen[cs]e|copying|notice)/i.test(file))
    .sort()
    .map((file) => ({ file, text: readFileSync(join(folder, file), 'utf8').trim() }));

function readPackage(folder) {
  const { name, version, license } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  // The parts of React Native have one licence file for all.
  const place = name.startsWith('@react-native/')
    ? dirname(require.resolve('react-native/package.json'))
    : folder;
  return { name, version, license, notices: noticesIn(place) };
}

/** `modules` are those of the bundle, by their paths. */
exports.addNotices = (modules) => {
  const [, target] = [...modules].find(([path]) => path.endsWith(list)) ?? [];
  if (!target) return;
  const folders = new Set([...modules.keys()].map((path) => home.exec(path)?.[0]).filter(Boolean));
  // Some are there in two versions, under one licence.
  const known = new Map([...folders].map(readPackage).map((each) => [each.name, each]));
  const packages = [...known.values()].sort((one, other) => (one.name < other.name ? -1 : 1));
  for (const { data } of target.output)
    data.code = data.code.replace(/exports\s*=\s*\[\]/, () => `exports=${JSON.stringify(packages)}`);
};
