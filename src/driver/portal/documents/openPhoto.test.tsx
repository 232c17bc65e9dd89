import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { DriverPortalDocuments } from './DriverPortalDocuments';

jest.mock('../../../platform/files/documentFrame', () => ({ showsDocuments: false }));
jest.mock('../../../ui/pictures/readPhoto', () => ({ readPhoto: async () => 'data:image/jpeg;base64,' }));

async function look(file_name: string, url = 'https://own.files.test/permit') {
  AppState.currentState = 'active';
  const { api } = fakeBackend({
    'GET /v1/driver/portal/phase/documents': {
      documents: [{ id: 'd1', document_type: 'PRDP', status: 'APPROVED', file_name }],
    },
    'GET /v1/driver/portal/account': {},
    'POST /v1/driver/onboarding/uploads/preview': { preview: { url } },
  });
  await render(
    <LayerHost>
      <DriverPortalDocuments api={api} />
    </LayerHost>,
  );
  await screen.findByText(file_name);
  await fireEvent.press(screen.getByRole('button', { name: /^View Document: Professional/ }));
  await act(async () => new Promise(setImmediate));
}

test.each([
  ['permit.jpg', 'application/octet-stream', 'photo'],
  ['My permit', 'image/jpeg', 'photo'],
  ['My permit', 'application/pdf', 'page'],
])('%s, which the file store calls %s, opens as a %s', async (name, type, as) => {
  const headers = new Headers({ 'Content-Type': type });
  jest.spyOn(globalThis, 'fetch').mockResolvedValue({ headers } as Response);
  await look(name);
  expect(screen.queryByRole('button', { name: 'Document' }) !== null).toBe(as === 'photo');
  expect(screen.queryByRole('button', { name: 'Open document' }) !== null).toBe(as === 'page');
});

test('nothing is shown from anybody else’s address', async () => {
  await look('permit.jpg', 'https://elsewhere.test/permit');
  screen.getByText(/^We could not complete that action/);
});
