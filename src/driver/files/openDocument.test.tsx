import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { PreviewModal } from './PreviewModal';

const mockDownload = jest.fn(() => new Promise(() => undefined));
jest.mock('../../platform/files/documentFrame', () => ({
  showsDocuments: false,
  showElsewhere: () => mockDownload(),
}));

test('a document that takes long to open is downloaded once, however often the driver presses', async () => {
  await render(
    <LayerHost>
      <PreviewModal
        visible
        title="Background report"
        uri="https://files.test/a"
        mimeType="application/pdf"
        onCopied={jest.fn()}
        onClose={jest.fn()}
      />
    </LayerHost>,
  );
  await act(async () => undefined);
  for (const _ of [1, 2, 3]) await fireEvent.press(screen.getByRole('button', { name: 'Open document' }));
  expect(mockDownload).toHaveBeenCalledTimes(1);
});
