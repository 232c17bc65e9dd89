import {
  literal,
  maxLength,
  minLength,
  object,
  optional,
  picklist,
  pipe,
  record,
  string,
  uuid,
} from 'valibot';
import { button, type Desk } from '../console.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { table } from '../core/store.ts';
import { installations, nextPushes, push } from '../pushes.ts';
import { forUsers } from '../sessions.ts';
import { users } from '../world.ts';

const text = pipe(string(), minLength(1), maxLength(500));
const Phone = object({
  installationId: pipe(string(), uuid()),
  installationSecret: pipe(text, minLength(32)),
});
const Installation = object({
  ...Phone.entries,
  appRole: picklist(['rider', 'driver']),
  projectId: text,
  expoPushToken: text,
  platform: literal('android'),
  appVersion: text,
});

const Alert = object({ user_id: text, title: text, body: text, data: optional(record(string(), string())) });
const tests = table<true>('push tests');

export const routes = [
  forUsers('POST', '/v1/mobile/push-installations', ({ user, session, json }) => {
    const asked = read(Installation, json, 'INVALID_PUSH_INSTALLATION');
    if (asked.appRole.toUpperCase() !== session.app) throw new Refusal(403, 'INVALID_PUSH_INSTALLATION');
    const known = installations.get(asked.installationId);
    if (known && known.secret !== asked.installationSecret)
      throw new Refusal(403, 'INVALID_PUSH_INSTALLATION');
    installations.set(asked.installationId, {
      user: user.id,
      session: session.id,
      app: asked.appRole,
      secret: asked.installationSecret,
      token: asked.expoPushToken,
    });
    return {};
  }),

  forUsers('DELETE', '/v1/mobile/push-installations/:id', ({ user, params, json }) => {
    const known = installations.get(params.id);
    if (known?.user !== user.id || known.secret !== json.installationSecret)
      throw new Refusal(404, 'PUSH_INSTALLATION_NOT_FOUND');
    installations.delete(params.id);
    return {};
  }),

  forUsers('POST', '/v1/mobile/push-test', ({ user, json }) => {
    const asked = read(object({ ...Phone.entries, requestId: pipe(string(), uuid()) }), json);
    const known = installations.get(asked.installationId);
    const queued = known?.user === user.id && known.secret === asked.installationSecret;
    if (queued && !tests.has(asked.requestId)) {
      tests.set(asked.requestId, true);
      setTimeout(push, 30_000, user, 'VURO test alert', 'Alerts reach this phone.').unref();
    }
    return { queued };
  }),

  route('GET', '/local/pushes/next', async ({ query }) => ({
    pushes: await nextPushes(query.get('token') ?? ''),
  })),
  route('POST', '/local/pushes', ({ json }) => {
    const { user_id, title, body, data } = read(Alert, json);
    const user = users.get(user_id);
    if (!user) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
    push(user, title, body, data);
    return {};
  }),
];

export const desk: Desk = {
  switches: ({ id }) => {
    const alert = { user_id: id, title: 'VURO', body: 'An alert from the local service.' };
    return installations.values().some(({ user }) => user === id)
      ? [button('Send an alert to their phone', '/local/pushes', alert)]
      : [];
  },
};
