const { resolve } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The benchmark and the pictures of the look are apps of their own: they take the place of the root screen.
const app = process.env.APP_ROOT;
if (app) {
  config.resolver.resolveRequest = (context, name, platform) =>
    name === './src/app/App'
      ? { type: 'sourceFile', filePath: resolve(app) }
      : context.resolveRequest(context, name, platform);
}

module.exports = config;
