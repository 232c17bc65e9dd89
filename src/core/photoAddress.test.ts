import { isOwnPhoto, isStoredPhoto } from './photoAddress';

let mockOrigin: string | null = null;
jest.mock('../platform/ownOrigin', () => ({
  get ownOrigin() {
    return mockOrigin;
  },
}));

test('a browser also takes the photos of the local service, on whichever port that is', () => {
  mockOrigin = 'https://localhost:8443';
  for (const [port, taken] of [
    [8443, true],
    [84430, false],
  ]) {
    const address = `https://localhost:${port}/1.jpg`;
    expect([isOwnPhoto(address), isStoredPhoto(address)]).toEqual([taken, taken]);
  }
  mockOrigin = null;
});

test.each([
  ['https://api.test/photos/1.jpg', true, true],
  ['https://own.files.test/1.jpg?token=a', true, true],
  ['https://other-2.files.test/1.jpg', false, true],
  ['https://files.test/1.jpg', false, false],
  ['https://a.b.files.test/1.jpg', false, false],
  ['https://Other.files.test/1.jpg', false, false],
  ['https://own.files.test:8443/1.jpg', false, false],
  ['https://api.test@elsewhere.test/1.jpg', false, false],
  ['https://api.test\\@elsewhere.test/1.jpg', false, false],
  ['https://api.test', false, false],
  ['http://api.test/1.jpg', false, false],
  [null, false, false],
])('%s is our own: %s, in the store: %s', (address, own, stored) => {
  expect([isOwnPhoto(address), isStoredPhoto(address)]).toEqual([own, stored]);
});
