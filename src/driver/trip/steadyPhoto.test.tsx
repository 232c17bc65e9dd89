import { act, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { DriverRiderPhoto } from './DriverRiderPhoto';

jest.mock('../../ui/pictures/readPhoto', () => ({ readPhoto: async (address: string) => `data:${address}` }));

test('a rider’s photo isn’t loaded anew each time its address is signed anew', async () => {
  AppState.currentState = 'active';
  let signature = 0;
  const request = async () => ({
    ok: true,
    job_id: 'j1',
    photo: {
      status: 'SAVED',
      capture_id: '5d2f8a30-7c4e-4b1a-9f66-0a1b2c3d4e5f',
      url: `https://own.files.test/1.png?token=${++signature}`,
      expires_at: new Date(Date.now() + 600_000).toISOString(),
    },
  });
  await render(<DriverRiderPhoto api={{ request, session: { user: { id: 'd' } } } as never} jobId="j1" />);
  const { source } = (await screen.findByLabelText(/^Rider profile photo for/)).props;
  await act(async () => requestScreenRefresh());
  expect(signature).toBe(2);
  expect(screen.getByLabelText(/^Rider profile photo for/).props.source).toEqual(source);
});
