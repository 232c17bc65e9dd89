import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { RiderTripHelp } from '../../support/RiderTripHelp';
import { FamilyPaymentReview } from './FamilyPaymentReview';
import { familyReviewEntry } from './paymentEnquiry';
import { jobId, settled } from './sampleWallet';

AppState.currentState = 'active';

type Sent = { request_id: string; topic?: string; body: string };

/** A service with one case. */
function service(owner: string) {
  const sent: Sent[] = [];
  const line = { breaks: false };
  const about = {
    id: 'c1',
    reference: 'A1',
    owner_user_id: owner,
    status: 'OPEN',
    subject: 'Payment',
    topic: 'PAYMENT',
    job_id: jobId,
    updated_at: '2027-01-01T08:00Z',
  };
  const request = async (path: string, _method: string, body?: object) => {
    if (path === '/v1/support/capabilities') return { contract: 'VURO_SUPPORT_1', cases_available: true };
    if (body) sent.push(body as Sent);
    if (path.startsWith('/v1/support/requests/')) {
      if (line.breaks) throw new ApiError('CONNECTION_INTERRUPTED');
      const last = sent.at(-1);
      return {
        ok: true,
        request_id: last?.request_id,
        operation: last?.topic ? 'CREATE' : 'REPLY',
        case: about,
        request_payload: last,
      };
    }
    if (path.startsWith('/v1/support/cases?'))
      return { ok: true, owner_user_id: owner, cases: [about], next_offset: null };
    return { ok: true, case: about, messages: [], next_before: null };
  };
  const api = { request, epoch: 0, session: { user: { id: owner } } } as unknown as ApiClient;
  return { api, sent, line };
}

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

const pages = (api: ApiClient, helping = false) => {
  const entry = familyReviewEntry({ owner: 'u1', jobId, payment: settled } as never);
  if (!entry) throw new Error('No entry');
  return (
    <LayerHost>
      <FamilyPaymentReview
        api={api}
        entry={entry}
        visible={!helping}
        onClose={jest.fn()}
        onGeneralHelp={jest.fn()}
      />
      <RiderTripHelp api={api} visible={helping} onClose={jest.fn()} />
    </LayerHost>
  );
};

test('a payment question that was filed doesn’t wait in the help centre to be sent again', async () => {
  const { api } = service('u1');
  const view = await render(pages(api));
  await fireEvent.changeText(screen.getByLabelText('Family payment question'), 'Why R85?');
  await press('Continue');
  await press('Submit case');
  expect(await screen.findByLabelText('Case reply')).toBeVisible();
  await view.rerender(pages(api, true));
  await press('Payment');
  expect(screen.getByLabelText('Tell us what happened').props.value).toBe('');
});

test('a question that the help centre finds filed doesn’t wait at the payment to be sent again', async () => {
  const { api, line } = service('u1');
  const view = await render(pages(api));
  await fireEvent.changeText(screen.getByLabelText('Family payment question'), 'Why R85?');
  await press('Continue');
  line.breaks = true;
  await press('Submit case');
  line.breaks = false;
  await view.rerender(pages(api, true));
  await press('Check saved request');
  expect(await screen.findByLabelText('Case reply')).toBeVisible();
  await view.rerender(pages(api));
  await press('Back');
  expect(screen.getByLabelText('Family payment question').props.value).toBe('');
});

test('a reply that was sent doesn’t either', async () => {
  const { api, sent } = service('u1');
  const view = await render(pages(api));
  await press('View my support cases');
  await fireEvent.press(await screen.findByRole('button', { name: 'Open case A1' }));
  await fireEvent.changeText(await screen.findByLabelText('Case reply'), 'And the toll?');
  await press('Send reply');
  expect(sent.map(({ body }) => body)).toEqual(['And the toll?']);
  await view.rerender(pages(api, true));
  await press('Your cases');
  await fireEvent.press(await screen.findByRole('button', { name: 'Open case A1' }));
  expect((await screen.findByLabelText('Case reply')).props.value).toBe('');
});

test('without a line, nobody is told that their cases don’t exist here', async () => {
  const { api } = service('u1');
  const request = () => Promise.reject(new ApiError('CONNECTION_INTERRUPTED'));
  await render(pages({ ...api, request } as unknown as ApiClient));
  await press('View my support cases');
  expect(screen.queryByText(/^Case history is not available/)).toBeNull();
});
