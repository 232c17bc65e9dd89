import { act, render, screen, userEvent } from '@testing-library/react-native';
import type { CodeCamera } from '../../platform/files/camera';
import { askPermission } from '../../platform/permissions';
import { LayerHost } from '../../ui/layers/LayerHost';
import { codePath } from './codePath';
import { RiderSharedScanner } from './RiderSharedScanner';

let mockCamera: Parameters<typeof CodeCamera>[0] | null = null;
jest.mock('../../ui/onDemand', () => ({
  onDemand: () => (camera: typeof mockCamera) => {
    mockCamera = camera;
    return null;
  },
  Awaited: ({ children }: { children: unknown }) => children,
}));
jest.mock('../../platform/permissions', () => ({
  askPermission: jest.fn(),
  readPermission: async () => ({ status: 'undetermined', precise: true, canAsk: true }),
}));
const allow = (status: 'granted' | 'denied') =>
  jest.mocked(askPermission).mockResolvedValue({ status, precise: true, canAsk: false });

const open = (onCode: (text: string) => void, error = '') =>
  render(<RiderSharedScanner enabled busy={false} error={error} onBack={jest.fn()} onCode={onCode} />, {
    wrapper: LayerHost,
  });
const start = () => userEvent.press(screen.getByRole('button', { name: 'Start scanning' }));

test('a code that stays in sight is read once, and the next after another start', async () => {
  allow('granted');
  const onCode = jest.fn();
  await open(onCode);
  for (const text of ['first', 'second']) {
    await start();
    await act(async () => {
      for (const _ of 'again') mockCamera?.onCode(text);
    });
  }
  expect(onCode.mock.calls).toEqual([['first'], ['second']]);
  expect(screen.getByText('The camera starts when you choose Start scanning.')).toBeVisible();
});

test('where the phone won’t ask again, its settings are one press away', async () => {
  allow('denied');
  await open(jest.fn());
  await start();
  expect(screen.getByText(/^Camera access is off\./)).toBeVisible();
  expect(screen.getByRole('button', { name: 'Open phone camera settings' })).toBeVisible();
});

test('a camera that fails is told of in place of the code that was wrong before', async () => {
  allow('granted');
  await open(jest.fn(), 'This QR is another one.');
  expect(screen.getByText('This QR is another one.')).toBeVisible();
  await start();
  await act(async () => mockCamera?.onFail());
  expect(screen.getByText(/^The camera could not be started\./)).toBeVisible();
});

test('a code is drawn within the light that scanners look for', () => {
  expect(
    codePath([
      [true, true, false, true],
      [false, false, false, false],
      [false, false, false, true],
    ]),
  ).toBe('M4 4h2v1h-2zM7 4h1v1h-1zM7 6h1v1h-1z');
});
