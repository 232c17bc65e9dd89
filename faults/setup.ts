// Loaded before everything else (`node --import`): the apps' code runs as it is, beside the service's, in one process.
import { existsSync, readFileSync } from 'node:fs';
import { createRequire, registerHooks } from 'node:module';
import { fileURLToPath } from 'node:url';

// The service leaves the saved state of `npm start` alone.
process.env.STATE = ':memory:';
// Pages draw themselves as fast as on phones.
process.env.NODE_ENV = 'production';

// The apps' imports have no endings, and mean the browser's file where there are two.
const endings = ['.web.ts', '.web.tsx', '.ts', '.tsx'];
/** Where the apps' configuration comes from on phones. */
const configuration =
  'data:text/javascript,export default { expoConfig: { extra: { hosts: { api: "api.vuro.example", files: "store.files.example" } } } }';

/** Stands in for a package that needs a phone, such as the camera's: its functions are there, and do nothing. */
const phone = (name: string, asking = '') => {
  const [, names = ''] = readFileSync(fileURLToPath(asking), 'utf8').match(`{([^}]*)} from '${name}'`) ?? [];
  const each = names.split(',').filter((one) => one.trim() && !one.includes('type '));
  return `data:text/javascript,${each.map((one) => `export const ${one} = async () => null;`).join('')}`;
};

// What of a browser's page the apps' modules ask for when they load.
Object.assign(globalThis, { window: { location: new URL('https://service.test') } });

/** Marks a file of views. Only their names are there: nothing is drawn, and the course reads what they are given. */
const picture = '?picture';
const babel = createRequire(import.meta.resolve('jest-expo'))('@babel/core');
const plugins = [
  ['@babel/plugin-transform-typescript', { isTSX: true, onlyRemoveTypeImports: true }],
  ['@babel/plugin-transform-react-jsx', { runtime: 'automatic' }],
];

registerHooks({
  resolve(name, context, next) {
    if (name === 'expo-constants') return next(configuration, context);
    if (/^expo(-|$)/.test(name)) return next(phone(name, context.parentURL), context);
    if (name === 'react-native') return next('react-native-web', context);
    if (/\/(useAsk|core\/passwords\.ts|portrait\.ts)$/.test(name))
      return next(new URL('standIns.ts', import.meta.url).href, context);
    const isWhole = /\.(?!web$)\w+$/.test(name);
    if (!name.startsWith('.') || isWhole || !context.parentURL) return next(name, context);
    const ending = endings.find((each) => existsSync(fileURLToPath(new URL(name + each, context.parentURL))));
    const found = next(name + (ending ?? ''), context);
    return ending?.endsWith('x') ? { ...found, url: found.url + picture } : found;
  },
  load(url, context, next) {
    if (!/\.tsx(\?|$)/.test(url)) return next(url, context);
    const path = fileURLToPath(url.replace(picture, ''));
    const written = readFileSync(path, 'utf8');
    const source = url.endsWith(picture)
      ? [...written.matchAll(/^export (?:async )?(?:function|const|class) (\w+)/gm)]
          .map(([, name = '']) =>
            /^[A-Z]/.test(name)
              ? `export const ${name} = '${name}';`
              : `export { ${name} } from '${url.replace(picture, '')}';`,
          )
          .join('\n')
      : babel.transformSync(written, { filename: path, babelrc: false, configFile: false, plugins }).code;
    return { format: 'module', source, shortCircuit: true };
  },
});
