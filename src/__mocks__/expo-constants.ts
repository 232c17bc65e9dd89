// Tests run as a build with these settings.
const hosts = { api: 'api.test', files: 'own.files.test', web: 'www.test' };
export default { expoConfig: { extra: { hosts, supportEmail: 'support@vuro.example' } } };
