// Tests run as a build with these settings.
const hosts = { api: 'api.test', files: 'own.files.test', web: 'www.test', cards: 'cards.test' };
const map = {
  api: 'https://maps.test',
  tiles: 'https://*.tiles.test',
  events: 'https://events.test',
  styles: { streets: 'streets', dark: 'dark' },
  integrity: {},
};
export default { expoConfig: { extra: { hosts, map, supportEmail: 'support@vuro.example' } } };
