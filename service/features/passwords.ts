import { countUse, limit } from '../core/limits.ts';
import { hashPassword, passwordFits } from '../core/passwords.ts';
import { Refusal } from '../core/refusal.ts';
import { endSessions, forDrivers, forRiders, renewIn, type SignedInCall } from '../sessions.ts';

const driver = { contract: 'VURO_DRIVER_PHASE8_V1' };

// A wrong password is never a 401: the app would renew its session, ask again and sign out.
export const routes = [
  forRiders('POST', '/v1/me/password/change', change),
  forRiders('POST', '/v1/me/password/session', confirm),
  forDrivers('POST', '/v1/driver/phase8/password/change', async (call) => ({
    ...driver,
    ...(await change(call)),
  })),
  forDrivers('POST', '/v1/driver/phase8/password/session', async (call) => ({
    ...driver,
    ...(await confirm(call)),
  })),
];

async function change(call: SignedInCall) {
  const { user, session, json } = call;
  await prove(call, json.current_password, 'CURRENT_PASSWORD_INCORRECT');
  if (json.new_password === json.current_password) throw new Refusal(400, 'NEW_PASSWORD_MUST_DIFFER');
  user.password = await hashPassword(json.new_password);
  // This phone's old tokens go on: if the answer is lost, it asks with them which password holds.
  endSessions(user, session);
  return { password_changed: true, ...renewIn(session) };
}

async function confirm(call: SignedInCall) {
  await prove(call, call.json.password, 'NEW_PASSWORD_NOT_CONFIRMED');
  return { password_confirmed: true, ...renewIn(call.session) };
}

async function prove({ user }: SignedInCall, password: unknown, code: string) {
  limit(`own password ${user.id}`, 5, 300);
  if (await passwordFits(password, user.password)) return;
  countUse(`own password ${user.id}`);
  throw new Refusal(400, code);
}
