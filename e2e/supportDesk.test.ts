import { randomUUID } from 'node:crypto';
import type { APIRequestContext } from '@playwright/test';
import { expect, test } from './fixtures.ts';

type Session = { user: { id: string; email: string }; access_token: string };

const caller = (request: APIRequestContext, session?: Session) => async (name: string, data?: object) => {
  const [method, path = ''] = name.split(' ');
  const headers = session && { Authorization: `Bearer ${session.access_token}` };
  const answer = await request.fetch(path, { method, data, headers });
  return { status: answer.status(), ...(await answer.json()) };
};

test('a rider’s case is opened once, answered at the desk and read in order, page by page', async ({
  request,
  session,
}) => {
  const rider = await session('rider');
  const [ask, desk] = [caller(request, rider), caller(request)];
  const { email } = rider.user;
  expect(await desk('POST /local/support', { email, text: 'Hello?' })).toMatchObject({ status: 404 });

  const wanted = { request_id: randomUUID(), topic: 'LOST_PROPERTY', body: 'A red bag', job_id: null };
  const lookUp = `GET /v1/support/requests/${wanted.request_id}`;
  expect(await ask(lookUp)).toMatchObject({ status: 404, error: 'SUPPORT_REQUEST_NOT_FOUND' });
  const opened = await ask('POST /v1/support/cases', wanted);
  expect(await ask('POST /v1/support/cases', wanted)).toEqual(opened);
  expect(await ask('POST /v1/support/cases', { ...wanted, body: 'A blue bag' })).toMatchObject({
    error: 'SUPPORT_REQUEST_CONFLICT',
  });
  const { id } = opened.case;
  const { request_id, ...request_payload } = wanted;
  expect(await ask(lookUp)).toMatchObject({
    request_id,
    operation: 'CREATE',
    case: { id, owner_user_id: rider.user.id, status: 'OPEN', topic: 'LOST_PROPERTY' },
    request_payload,
  });
  expect(await ask('GET /v1/support/cases?scope=OPEN')).toMatchObject({ cases: [{ id }], next_offset: null });

  for (let count = 1; count <= 40; count++)
    await desk('POST /local/support', { email, text: `Answer ${count}`, status: 'AWAITING_RIDER' });
  const latest = await ask(`GET /v1/support/cases/${id}`);
  const earlier = await ask(`GET /v1/support/cases/${id}?before=${latest.next_before}`);
  expect(earlier.next_before).toBeNull();
  const all = [...earlier.messages, ...latest.messages];
  expect(all.map(({ sequence }) => Number(sequence))).toEqual(all.map((_, index) => index + 1));
  expect(all.map(({ kind, body }) => (kind === 'MESSAGE' ? body : kind)).slice(0, 4)).toEqual([
    'A red bag',
    'Answer 1',
    'STATUS_UPDATE',
    'Answer 2',
  ]);

  const reply = () =>
    ask(`POST /v1/support/cases/${id}/messages`, { request_id: randomUUID(), body: 'Thanks' });
  expect(await reply()).toMatchObject({ case: { status: 'IN_PROGRESS' } });
  expect(await desk('POST /local/support', { email, text: 'Found it', status: 'CLOSED' })).toMatchObject({
    id,
  });
  expect(await reply()).toMatchObject({ status: 409, error: 'SUPPORT_CASE_CLOSED' });
  const stranger = caller(request, await session('rider'));
  expect(await stranger(`GET /v1/support/cases/${id}`)).toMatchObject({ status: 404 });
});

test('the desk answers whatever a driver sent last: a help request, a safety case, the panic button', async ({
  request,
  session,
}) => {
  const driver = await session('driver');
  const [ask, desk] = [caller(request, driver), caller(request)];
  const answer = (text: string, status?: string) =>
    desk('POST /local/support', { email: driver.user.email, text, status });

  const help = '/v1/driver/next/help/requests';
  const filed = {
    request_id: randomUUID(),
    topic: 'GENERAL',
    description: 'App Issues: frozen',
    job_id: null,
  };
  const { case: asked, reference } = await ask(`POST ${help}`, filed);
  expect(reference).toBe(asked.id.slice(0, 8).toUpperCase());
  await answer('Which phone is it?', 'AWAITING_DRIVER_RESPONSE');
  expect(await ask(`GET ${help}/${asked.id}`)).toMatchObject({
    case: { status: 'AWAITING_DRIVER_RESPONSE', description: filed.description },
    messages: [{ author_role: 'SAFETY_AGENT', body: 'Which phone is it?' }, { author_role: 'SYSTEM' }],
  });
  const [news] = (await ask('GET /v1/driver/next/inbox')).messages;
  expect(news).toMatchObject({ kind: 'SUPPORT', target_kind: 'HELP_CASE', target_id: asked.id });

  const cases = '/v1/driver/support/cases';
  const unsafe = { request_id: randomUUID(), topic: 'SAFETY_CONCERN', body: 'I am being followed' };
  const { case: safety } = await ask(`POST ${cases}`, unsafe);
  expect(await answer('Where are you?')).toMatchObject({ id: safety.id });
  const place = { request_id: randomUUID(), body: 'Main Road' };
  // On a bad line it goes out again.
  for (const each of [place, place]) await ask(`POST ${cases}/${safety.id}/messages`, each);
  const { messages } = await ask(`GET ${cases}/${safety.id}`);
  expect(messages.map(({ body }: { body: string }) => body)).toEqual([
    unsafe.body,
    'Where are you?',
    'Main Road',
  ]);

  const panic = '/v1/driver/safety/panic';
  expect(await ask(`GET ${panic}`)).toMatchObject({ incident: null });
  const location = { lat: -33.9, lng: 18.4, recorded_at: new Date().toISOString() };
  const alert = { request_id: randomUUID(), location };
  const { incident } = await ask(`POST ${panic}`, alert);
  expect(await ask(`POST ${panic}`, alert)).toMatchObject({ incident });
  expect(incident).toMatchObject({ location_shared: true, trip_shared: false, accidental_at: null });
  await answer('We are calling you.');
  expect(await ask(`GET ${panic}`)).toMatchObject({ incident: { id: incident.id, status: 'ACKNOWLEDGED' } });
  expect(await answer('Sorted.', 'AWAITING_RIDER')).toMatchObject({ status: 400 });
});
