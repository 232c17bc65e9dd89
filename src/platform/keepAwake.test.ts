import { keepAwake } from './keepAwake';

/** Android as its package drives it: only the first tag turns the light on, and without a screen nothing is let go. */
const mockPhone = { screen: true, lit: false, tags: new Set<string>() };
jest.mock('expo-keep-awake', () => ({
  async activateKeepAwakeAsync(tag: string) {
    if (!mockPhone.screen) throw new Error('No screen');
    if (!mockPhone.tags.size) mockPhone.lit = true;
    mockPhone.tags.add(tag);
  },
  async deactivateKeepAwake(tag: string) {
    if (!mockPhone.screen) throw new Error('No screen');
    if (mockPhone.tags.size === 1 && mockPhone.tags.has(tag)) mockPhone.lit = false;
    mockPhone.tags.delete(tag);
  },
}));
const done = () => new Promise(setImmediate);

test('a driver’s screen stays on after Android has built it anew, whoever else kept it on', async () => {
  const duty = keepAwake();
  const upload = keepAwake();
  await done();
  Object.assign(mockPhone, { screen: false, lit: false });
  upload();
  duty();
  await done();
  mockPhone.screen = true;
  const anew = keepAwake();
  await done();
  expect(mockPhone.lit).toBe(true);
  const sending = keepAwake();
  sending();
  await done();
  expect(mockPhone.lit).toBe(true);
  anew();
  await done();
  expect(mockPhone.lit).toBe(false);
});
