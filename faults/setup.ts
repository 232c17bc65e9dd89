// Loaded before everything else (`node --import`): the apps' code runs as it is, beside the service's, in one process.
import { existsSync } from 'node:fs';
import { registerHooks } from 'node:module';
import { fileURLToPath } from 'node:url';

// The service leaves the saved state of `npm start` alone.
process.env.STATE = ':memory:';
// Pages draw themselves as fast as on phones.
process.env.NODE_ENV = 'production';

// The apps' imports have no endings, and mean the browser's file where there are two.
const endings = ['.web.ts', '.web.tsx', '.ts', '.tsx'];
/** Where the apps' configuration comes from on phones. */
const configuration =
  'data:text/javascript,export default { expoConfig: { extra: { hosts: { api: "api.vuro.example" } } } }';

// What of a browser's page the apps' modules ask for when they load.
Object.assign(globalThis, { window: { location: new URL('https://service.test') } });

registerHooks({
  resolve(name, context, next) {
    if (name === 'expo-constants') return next(configuration, context);
    if (name === 'react-native') return next('react-native-web', context);
    const isWhole = /\.(?!web$)\w+$/.test(name);
    if (!name.startsWith('.') || isWhole || !context.parentURL) return next(name, context);
    const ending = endings.find((each) => existsSync(fileURLToPath(new URL(name + each, context.parentURL))));
    return next(name + (ending ?? ''), context);
  },
});
