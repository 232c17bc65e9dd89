const { resolve } = require('node:path');
const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The settings are built into the code, so a change of them must not meet code that was kept from an earlier build.
config.cacheVersion = JSON.stringify(getConfig(__dirname).exp.extra);

// A module runs when something of it is first used: the start waits for no screen that it doesn't show.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

// The benchmark and the pictures of the look are apps of their own: they take the place of the root screen.
const app = process.env.APP_ROOT;
if (app) {
  config.resolver.resolveRequest = (context, name, platform) =>
    name === './src/app/App'
      ? { type: 'sourceFile', filePath: resolve(app) }
      : context.resolveRequest(context, name, platform);
}

module.exports = config;
