import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { AppState } from 'react-native';
import { lostAnswer } from '../../core/apiError';
import type { Point } from '../../core/records/trip';
import { sampleFare } from '../../courier/sampleFare';
import type { LocationField } from '../../maps/LocationField';
import { LayerHost } from '../../ui/layers/LayerHost';
import { CourierBooking } from './CourierBooking';

jest.mock('../../maps/LocationField', () => {
  const { Press } = jest.requireActual('../../ui/base/Press');
  const place: Point = { lat: -26.2, lng: 28, address: '1 Long Street' };
  return {
    LocationField: ({ closed, onChange, onSelected }: ComponentProps<typeof LocationField>) =>
      closed ?? (
        <Press
          label="Choose this place"
          onPress={() => {
            onChange(place);
            onSelected?.();
          }}
        />
      ),
  };
});

type Body = Record<string, unknown>;
const id = '7a0f4a1e-3d0b-4c0e-9a6e-0d5a1f3b2c4d';
const quoteId = '1c8e2b5a-77f4-4a52-8f0e-5b6d7c8e9f01';
const on = {
  courier_bookings_enabled: true,
  courier_completion_enabled: true,
  courier_payments_enabled: true,
};

let riders = 0;
/** A rider with a filled form, and a service whose answers can be changed. */
async function fill(closed = false) {
  AppState.currentState = 'active';
  const sent: { path: string; body: Body }[] = [];
  const service = {
    preview: (body: Body): Body | Promise<Body> => ({
      ...body,
      id,
      fare: sampleFare,
      expires_at: inTenMinutes,
    }),
    quote: (preview: Body): Body => ({
      ...preview,
      id: quoteId,
      preview_id: id,
      consent_version: sampleFare.return_terms.consent_version,
      price_locked: true,
      pricing_policy: 'FIXED_BEFORE_PICKUP',
    }),
    check: { fixed_quote_id: quoteId, booking_allowed: true, quote_expired: false },
  };
  const inTenMinutes = new Date(Date.now() + 600_000).toISOString();
  let shown: Body = {};
  const request = async (path: string, method = 'GET', body: Body = {}) => {
    if (method === 'POST') sent.push({ path: path.split('/').at(-1) ?? '', body });
    if (path.endsWith('/previews')) {
      shown = await service.preview(body);
      return { preview: shown };
    }
    if (path.endsWith('/fixed-quotes')) return { quote: service.quote(shown) };
    return path.endsWith('/booking-preview') ? service.check : { ok: true, ...on };
  };
  const booked = jest.fn(async () => undefined);
  const api = { request, epoch: 1, session: { user: { id: `u${++riders}` } } } as never;
  const page = (
    <LayerHost>
      <CourierBooking api={api} disabled={false} closed={closed} onBook={booked} onBack={() => undefined} />
    </LayerHost>
  );
  const { unmount } = await render(page);
  for (const place of ['Choose parcel pickup', 'Choose parcel destination']) {
    await press(place);
    await press('Choose this place');
  }
  await type('Sender name', 'Lerato');
  await type('Sender phone (+27…)', '+27 82 123 4567');
  await type('Recipient name', 'Pieter');
  await type('Recipient phone (+27…)', '+27 83 765 4321');
  await type('Parcel description', 'Two keys');
  await press('Recipient pays at delivery');
  const comeBack = async () => {
    await unmount();
    await render(page);
  };
  return { service, sent, booked, comeBack };
}
const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
const type = async (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const accept = 'I accept the delivery price and conditional return fee';

test('a parcel is booked at the price that was looked at and accepted', async () => {
  const { sent, booked } = await fill();
  await press('View delivery price');
  expect(await screen.findByLabelText('Save this fixed quote')).toBeDisabled();
  await press(accept);
  await press('Save this fixed quote');
  await waitFor(() => expect(screen.getByLabelText('Request courier')).toBeEnabled());
  await press('Request courier');
  await waitFor(() => expect(booked).toHaveBeenCalled());
  expect(booked).toHaveBeenCalledWith({
    fixed_quote_id: quoteId,
    request_id: expect.any(String),
    consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
  });
  expect(sent.at(-1)?.body).toMatchObject({
    preview_id: id,
    expected_amount_cents: 605,
    expected_return_fee_cents: 300,
  });
});

test('a rider who may not book can still fill in the page and leave it, but asks for no courier', async () => {
  const { booked } = await fill(true);
  await press('View delivery price');
  await press(accept);
  await press('Save this fixed quote');
  expect(await screen.findByLabelText('Courier booking is not available yet')).toBeDisabled();
  expect(screen.getByLabelText('Back to Where to?')).toBeEnabled();
  expect(booked).not.toHaveBeenCalled();
});

test('a price of other terms than those accepted is not booked', async () => {
  const { service } = await fill();
  const { quote } = service;
  service.quote = (preview) => {
    const fare = structuredClone(sampleFare);
    fare.return_terms.return_fee_cents += 1;
    return { ...quote(preview), fare };
  };
  await press('View delivery price');
  await press(accept);
  await press('Save this fixed quote');
  await screen.findByText('The saved quote differs from the price you reviewed. Get a fresh price.');
  expect(screen.queryByLabelText('Request courier')).toBeNull();
});

test('whatever changes about the parcel takes its price and its acceptance away', async () => {
  const { sent } = await fill();
  await press('View delivery price');
  await press(accept);
  await press('Save this fixed quote');
  await screen.findByText('Fixed quote saved. No courier has been requested.');
  await press('Receive an item');
  screen.getByText('Fixed delivery price');
  await type('Total weight in grams (maximum 1000)', '900');
  expect(screen.queryByText('Fixed delivery price')).toBeNull();
  await press('View delivery price');
  expect(await screen.findByLabelText(accept)).not.toBeChecked();
  expect(new Set(sent.map(({ body }) => body.request_id)).size).toBe(3);
});

test('a price is not shown for a place that was changed while it was on its way', async () => {
  const { service } = await fill();
  const { preview } = service;
  let arrive = () => {};
  service.preview = (body) => new Promise((resolve) => (arrive = () => resolve(preview(body))));
  await fireEvent.press(screen.getAllByLabelText(/Long Street/)[0] as never);
  await press('View delivery price');
  await press('Choose this place');
  await act(async () => arrive());
  expect(await screen.findByLabelText('View delivery price')).toBeEnabled();
  expect(screen.queryByText('Fixed delivery price')).toBeNull();
});

test('a price whose answer was lost is asked for under the same id', async () => {
  const { service, sent } = await fill();
  const { preview } = service;
  service.preview = () => {
    throw lostAnswer();
  };
  await press('View delivery price');
  await screen.findByRole('alert');
  service.preview = preview;
  await press('View delivery price');
  await press('Get a fresh delivery price');
  await waitFor(() => expect(sent).toHaveLength(3));
  const [first, again, fresh] = sent.map(({ body }) => body.request_id);
  expect(again).toBe(first);
  expect(fresh).not.toBe(first);
});

test('a price that expires can no longer be booked', async () => {
  jest.useFakeTimers();
  const { sent } = await fill();
  await press('View delivery price');
  await press(accept);
  await press('Save this fixed quote');
  await screen.findByLabelText('Request courier');
  await act(async () => jest.advanceTimersByTime(601_000));
  await screen.findByText('This price expired. Get a fresh price.');
  expect(screen.queryByLabelText('Request courier')).toBeNull();
  await press('Get a fresh delivery price');
  await waitFor(() => expect(sent.at(-1)?.path).toBe('previews'));
  jest.useRealTimers();
});

test('Back leaves the address, not the parcel, and what was typed outlives a refused request', async () => {
  const { comeBack } = await fill();
  await fireEvent.press(screen.getAllByLabelText(/Long Street/)[0] as never);
  await screen.findByLabelText('Choose this place');
  await press('Back to Where to?');
  expect(screen.queryByLabelText('Choose this place')).toBeNull();
  await comeBack();
  expect(screen.getByLabelText('Parcel description')).toHaveDisplayValue('Two keys');
});
