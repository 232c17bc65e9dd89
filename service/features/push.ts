import { literal, maxLength, minLength, object, picklist, pipe, string, uuid } from 'valibot';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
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

/** A phone keeps its id when another user signs in on it. */
const installations = table<{ user: string; secret: string; token: string }>('installations');
const tests = table<{ user: string; at: number }>('push tests');

export const routes = [
  forUsers('POST', '/v1/mobile/push-installations', ({ user, session, json }) => {
    const asked = read(Installation, json, 'INVALID_PUSH_INSTALLATION');
    if (asked.appRole.toUpperCase() !== session.app) throw new Refusal(403, 'INVALID_PUSH_INSTALLATION');
    const known = installations.get(asked.installationId);
    if (known && known.secret !== asked.installationSecret)
      throw new Refusal(403, 'INVALID_PUSH_INSTALLATION');
    installations.set(asked.installationId, {
      user: user.id,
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
    if (queued && !tests.has(asked.requestId))
      tests.set(asked.requestId, { user: user.id, at: Date.now() + 30_000 });
    return { queued };
  }),
];

export const panel = {
  title: 'Phones registered for pushes',
  draw: () => [
    ...installations.values().map(({ user, token }) => html`<p>${users.get(user)?.email}: ${token}</p>`),
    ...tests
      .values()
      .map(
        ({ user, at }) => html`<p>Test for ${users.get(user)?.email}, due ${new Date(at).toISOString()}</p>`,
      ),
  ],
};
