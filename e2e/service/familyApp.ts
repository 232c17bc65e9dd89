/*
 * Lets tests run the app's family code against the service's routes without a network. Requests
 * are handed straight to the router with a bearer token from a real session, and the answers go
 * back as parsed JSON. Changes sent through it are checked for repetition on the way, so tests
 * that use it cover this without asking.
 */
import './inMemory.ts';
import { expect } from '@playwright/test';
import { parse } from 'valibot';
import { answering } from '../../service/core/router.ts';
import { routes as consents } from '../../service/features/familyConsents.ts';
import { routes as payments } from '../../service/features/familyPayments.ts';
import { routes as members } from '../../service/features/familyProfile.ts';
import { routes as jobs } from '../../service/features/jobs.ts';
import { openSession } from '../../service/sessions.ts';
import type { Role } from '../../service/world.ts';
import type { Change, ChangeKind } from '../../src/rider/family/changes.ts';
import { person } from './rideCourse.ts';

const answer = answering([...members, ...consents, ...payments, ...jobs]);

/** The app of somebody new: it reads what the service answers as it does on a phone. */
export function familyApp(role: Role = 'RIDER', user = person(role, null)) {
  user.emailVerified = true;
  const { session } = openSession(user);
  const api = {
    epoch: 1,
    session: { user: { id: user.id }, ...session },
    async request(path: string, method: 'GET' | 'POST' = 'GET', body: object = {}) {
      const { body: text } = await answer({
        method,
        url: new URL(path, 'https://vuro.test'),
        headers: {
          authorization: `Bearer ${session.access_token}`,
          'content-type': 'application/json',
        },
        bytes: Buffer.from(JSON.stringify(body)),
      });
      // Going through text drops whatever JSON cannot carry, so the app's readers see the same as
      // over a connection.
      return JSON.parse(String(text));
    },
  };
  return {
    user,
    api,
    /** Sends it twice, as after a lost answer, and looks it up: all three say the same. */
    async send<C extends Change, R extends { status: string }>(kind: ChangeKind<C, R>, wanted: C) {
      const change = parse(kind.change, wanted);
      // The request id is fixed here once for both sendings and the lookup; with a new one the
      // second would be a change of its own.
      const sent = { request_id: change.requestId, ...kind.body(change) };
      const first = await api.request(kind.paths.send, 'POST', sent);
      expect(await api.request(kind.paths.send, 'POST', sent)).toEqual(first);
      const found = await api.request(`${kind.paths.lookUp}/${change.requestId}`);
      expect(found).toMatchObject({ found: true, result: first });
      // The expected form of the result depends on the change that was sent, so it is built from
      // it. An answer that does not fit throws.
      return parse(kind.result(change), first);
    },
  };
}
