const { resolve } = require('node:path');
const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');
const { addNotices } = require('./scripts/openSourceNotices.cjs');

const config = getDefaultConfig(__dirname);

// The settings are built into the code, so a change of them must not meet code that was kept from an earlier build.
config.cacheVersion = JSON.stringify(getConfig(__dirname).exp.extra);

// A module runs when something of it is first used: the start waits for no screen that it doesn't show.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

const { customSerializer } = config.serializer;
config.serializer.customSerializer = (entry, before, graph, options) => {
  addNotices(new Map([...before.map((module) => [module.path, module]), ...graph.dependencies]));
  return customSerializer(entry, before, graph, options);
};

const other = process.env.EXPO_PUBLIC_ROLE === 'driver' ? 'rider' : 'driver';
/** What only the other app's people see: this one's package does without it. */
const foreign = new RegExp(`[\\\\/]src[\\\\/](${other}|auth[\\\\/]${other}|app[\\\\/]${other}Shell)[\\\\/]`);

// The benchmark and the pictures of the look are apps of their own: they take the place of the root screen, and show
// pages of both roles.
const app = process.env.APP_ROOT;
config.resolver.resolveRequest = (context, name, platform) => {
  if (app && name === './src/app/App') return { type: 'sourceFile', filePath: resolve(app) };
  const found = context.resolveRequest(context, name, platform);
  return !app && found.type === 'sourceFile' && foreign.test(found.filePath)
    ? { type: 'sourceFile', filePath: resolve('scripts/otherRole.cjs') }
    : found;
};

module.exports = config;
