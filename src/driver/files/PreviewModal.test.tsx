import { act, render, screen } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { PreviewModal } from './PreviewModal';

test('an iPhone’s list of open apps shows no document that is being looked at', async () => {
  AppState.currentState = 'active';
  const heard = jest.spyOn(AppState, 'addEventListener');
  const document = { title: 'Passport', uri: 'file:///passport.jpg', mimeType: 'image/jpeg' };
  await render(
    <LayerHost>
      <PreviewModal visible {...document} onCopied={() => {}} onClose={() => {}} />
    </LayerHost>,
  );
  const leave: AppStateStatus = 'inactive';
  await act(async () => {
    for (const [, hear] of heard.mock.calls) hear(leave);
  });
  expect(screen.getByTestId('curtain')).toBeTruthy();
});
