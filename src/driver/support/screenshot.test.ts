import { pickPhoto, shrinkPhoto } from '../../platform/files/localFiles';
import { readPicture } from '../../platform/files/readPicture';
import { pickScreenshot } from './screenshot';

jest.mock('../../platform/files/localFiles');
jest.mock('../../platform/files/readPicture');

const photo = (size: number) => ({ uri: 'a', fileName: 'a.png', mimeType: 'image/jpeg', size });

test.each([
  ['small enough', 500_000, 0, true],
  ['shrunk until it is', 900_000, 1, true],
  ['too large whatever is done', 4_000_000, 1, false],
])('a screenshot that is %s', async (_, size, shrunk, sent) => {
  jest.mocked(pickPhoto).mockResolvedValue(photo(size));
  jest
    .mocked(shrinkPhoto)
    .mockClear()
    .mockResolvedValue(photo(size / 3));
  jest.mocked(readPicture).mockImplementation(async ({ size: bytes = 0 }) => ({
    uri: '',
    base64: 'A'.repeat((bytes * 4) / 3),
    mimeType: 'image/jpeg',
  }));
  if (sent) expect(await pickScreenshot()).toMatchObject({ mimeType: 'image/jpeg' });
  else await expect(pickScreenshot()).rejects.toThrow('The image is too large.');
  expect(shrinkPhoto).toHaveBeenCalledTimes(shrunk);
});
