/*
 * Plays out who belongs to a family through several people, each with an app of their own, and
 * compares what each of them then reads. appOf joins a new user to a read of their families and to
 * a change that sends one request, so a test is a series of changes with reads between them. The
 * ids in the answers lead on: family_id from CREATE goes into each invitation, and member_id from
 * INVITE into whatever is done with that place. The import of inMemory.ts has to stay on top,
 * since modules run in the order of their imports.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { mailsTo } from '../../service/core/mailbox.ts';
import type { Role } from '../../service/world.ts';
import { readFamily } from '../../src/rider/family/members/membership.ts';
import { type FamilyRequest, membershipChanges } from '../../src/rider/family/members/membershipChanges.ts';
import { familyApp } from './familyApp.ts';

/** Somebody new, with what they do about who belongs to a family. */
function appOf(role?: Role) {
  const { user, api, send } = familyApp(role);
  return {
    user,
    read: () => readFamily(api, user.id),
    // A fresh requestId goes with each call, so the same change sent again counts as a second
    // request and not as a retry of the first.
    change: (request: FamilyRequest) =>
      send(membershipChanges, { ...request, owner: user.id, requestId: randomUUID() }),
  };
}
type App = ReturnType<typeof appOf>;

async function familyOf(owner: App) {
  const { family_id } = await owner.change({ action: 'CREATE', payload: { label: 'Mokoena family' } });
  return family_id ?? '';
}
/**
 * Without as const the action would widen to string and no longer fit what change takes.
 */
const invite = (family_id: string, { user }: App) =>
  ({ action: 'INVITE', payload: { family_id, label: 'Lebo', email: user.email } }) as const;

test('a family is founded, joined by invitation and left, and each sees at once what holds', async () => {
  const [owner, member] = [appOf(), appOf()];
  // Whoever can sign up can be invited.
  member.user.email = `lebo.o'brien.${member.user.email}`;
  const family_id = await familyOf(owner);
  // A second CREATE founds nothing and answers with the id of the family that the owner already
  // has.
  expect(await owner.change({ action: 'CREATE', payload: { label: 'Second' } })).toMatchObject({
    status: 'ALREADY_EXISTS',
    family_id,
  });
  // The member_id in this answer is also the id under which the invited person finds the
  // invitation. ACCEPT, REVOKE, LEAVE and REMOVE all name the place by it.
  const { member_id } = await owner.change(invite(family_id, member));
  const place = { family_id, member_id: member_id ?? '', confirmed: true } as const;
  // The owner tells their people: the page says that nobody is written to.
  expect(mailsTo(member.user.email)).toEqual([]);
  expect(await owner.change(invite(family_id, member))).toMatchObject({ status: 'ALREADY_INVITED' });
  expect((await member.read()).invitations).toMatchObject([{ id: member_id, label: 'Lebo' }]);

  expect(await member.change({ action: 'ACCEPT', payload: place })).toMatchObject({ status: 'APPLIED' });
  // The owner's phone still shows the invitation.
  expect(await owner.change({ action: 'REVOKE', payload: place })).toMatchObject({ status: 'NO_CHANGE' });
  // toMatchObject compares the length of arrays, too: the member finds exactly one family with one
  // member in it, whose email is withheld from them.
  expect((await member.read()).families).toMatchObject([{ role: 'MEMBER', members: [{ email: null }] }]);
  expect((await owner.read()).families).toMatchObject([{ members: [{ status: 'ACCEPTED' }], revision: 2 }]);

  expect(await member.change({ action: 'LEAVE', payload: place })).toMatchObject({ status: 'APPLIED' });
  expect(await member.read()).toMatchObject({ families: [], invitations: [] });
  // The place was given up a moment ago, so removing it is answered with NO_CHANGE and not with an
  // error.
  expect(await owner.change({ action: 'REMOVE', payload: place })).toMatchObject({ status: 'NO_CHANGE' });
  expect((await owner.read()).families).toMatchObject([{ occupied_slots: 0 }]);
});

test('four places are all there are, and only the owner gives and takes them', async () => {
  const [owner, stranger] = [appOf(), appOf()];
  const family_id = await familyOf(owner);
  expect(await owner.change(invite(family_id, owner))).toMatchObject({ status: 'CANNOT_INVITE_SELF' });
  expect(await stranger.change(invite(family_id, appOf()))).toMatchObject({ status: 'NOT_AVAILABLE' });
  const statuses = [];
  for (let count = 0; count < 5; count += 1) {
    // Each turn invites somebody new, so ALREADY_INVITED can't get in the way of the limit. Nobody
    // accepts, which shows that open invitations take up places as well.
    const { status, member_id } = await owner.change(invite(family_id, appOf()));
    statuses.push(status);
    if (!member_id) continue;
    const payload = { family_id, member_id, confirmed: true } as const;
    // Somebody else's invitation.
    expect(await stranger.change({ action: 'ACCEPT', payload })).toMatchObject({ status: 'NOT_AVAILABLE' });
  }
  expect(statuses).toEqual(['APPLIED', 'APPLIED', 'APPLIED', 'APPLIED', 'LIMIT_REACHED']);
  const deletion = { action: 'DELETE', payload: { family_id, confirmed: true } } as const;
  expect(await stranger.change(deletion)).toMatchObject({ status: 'NOT_AVAILABLE' });
  expect(await owner.change(deletion)).toMatchObject({ status: 'APPLIED' });
  expect((await owner.read()).families).toEqual([]);
});
