/*
 * Checks which answers `messagePreferences` accepts, what a write sends and requires in return,
 * and what happens when the session changes hands during a read. The tests share one all-off set
 * of values and a `record` builder, so a case spells out only where it departs from a good answer.
 * The fake backend looks answers up by method and path.
 */
import { fakeBackend } from '../../core/fakeBackend';
import { communicationCategories, marketingCategories, messagePreferences } from './messagePreferences';

const path = '/v1/me/message-preferences';
/**
 * Neither `email_subscribed` nor `travelling_email` comes out of the two mapped lists, so both are
 * added by hand. That makes 2 + 7 + 5 = 14 keys, and the schema is strict: one key short and even
 * the good answers here would be refused.
 */
const off = Object.fromEntries(
  [
    'email_subscribed',
    'travelling_email',
    ...marketingCategories.map(({ key }) => key),
    ...communicationCategories.map(({ push }) => push),
  ].map((key) => [key, false]),
);
/**
 * A field given in `snapshot` replaces the default whole, so a case that changes one choice has to
 * spread `off` itself.
 */
const record = (snapshot: object = {}, more: object = {}) => ({
  ok: true,
  contract: 'VURO_MESSAGE_PREFERENCES_1',
  snapshot: { user_id: 'u1', revision: 3, updated_at: null, values: off, ...snapshot },
  ...more,
});

// Each bad row breaks one rule alone, so no other check can be what refuses it. `feedback_email:
// undefined` counts as too few because undefined is no boolean.
test.each([
  ['the last revision', record({ revision: 2147483647, updated_at: '2026-11-12T08:00:00Z' }), true],
  ['a revision beyond it', record({ revision: 2147483648 }), false],
  ['half a revision', record({ revision: 1.5 }), false],
  ['a day that is none', record({ updated_at: 'yesterday' }), false],
  ['somebody else’s choices', record({ user_id: 'u2' }), false],
  ['a choice too many', record({ values: { ...off, sms: false } }), false],
  ['a choice too few', record({ values: { ...off, feedback_email: undefined } }), false],
  ['another record', record({}, { contract: 'VURO_TRACKING_PREFERENCES_1' }), false],
])('an answer with %s', async (_, answer, good) => {
  const { api } = fakeBackend({ [`GET ${path}`]: answer });
  const reading = messagePreferences.read(api, 'u1');
  if (good) await expect(reading).resolves.toMatchObject({ owner: 'u1', values: off });
  else await expect(reading).rejects.toMatchObject({ code: 'PREFERENCES_RESPONSE_INVALID' });
});

test('one choice is sent on the revision on which it was made, and counts once the answer shows it', async () => {
  const sent: unknown[] = [];
  const { api, answers } = fakeBackend({ [`GET ${path}`]: record() });
  const base = await messagePreferences.read(api, 'u1');
  // Every save starts from the same `base` at revision 3, whatever the saves before it were
  // answered.
  const save = (answer: object) => {
    answers[`PATCH ${path}`] = (body) => {
      sent.push(body);
      return answer;
    };
    return messagePreferences.write(api, base, 'feedback_email', true);
  };
  const values = { ...off, feedback_email: true };
  // This answer still says revision 3: an equal revision is accepted, only a lower one is not.
  await expect(save(record({ values }))).resolves.toMatchObject({ values });
  expect(sent).toEqual([{ expected_revision: 3, changes: { feedback_email: true } }]);
  // The revision went up, but `feedback_email` is still false in the answer, so the change doesn't
  // count as saved.
  await expect(save(record({ revision: 4 }))).rejects.toThrow('PREFERENCES_RESPONSE_INVALID');
  // Here the choice shows, but revision 2 is older than the 3 it was made on.
  await expect(save(record({ revision: 2, values }))).rejects.toThrow('PREFERENCES_RESPONSE_INVALID');
});

test('choices that arrive for whoever signed in since are nobody’s', async () => {
  const { api, answers } = fakeBackend({});
  answers[`GET ${path}`] = () => {
    // The record still names u1 and would pass the schema for that owner. It is the change of
    // session while the request runs that makes the read fail, hence the different error code.
    if (api.session) api.session = { ...api.session, user: { id: 'u2' } };
    return record();
  };
  await expect(messagePreferences.read(api, 'u1')).rejects.toThrow('SESSION_CHANGED');
});
