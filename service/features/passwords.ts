import { hashPassword, passwordFits } from '../core/passwords.ts';
import { Refusal } from '../core/refusal.ts';
import { provePassword } from '../ownPassword.ts';
import { endSessions, forDrivers, forRiders, renewIn, type SignedInCall } from '../sessions.ts';

const driver = { contract: 'VURO_DRIVER_PHASE8_V1' };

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
  await provePassword(user, json.current_password).catch(async (failure) => {
    // A line may bring the same change twice.
    const isSame = Object(failure).status === 400 && (await passwordFits(json.new_password, user.password));
    if (!isSame) throw failure;
  });
  if (json.new_password === json.current_password) throw new Refusal(400, 'NEW_PASSWORD_MUST_DIFFER');
  user.password = await hashPassword(json.new_password);
  // This phone's old tokens go on: if the answer is lost, it asks with them which password holds.
  endSessions(user, session);
  return { password_changed: true, ...renewIn(session) };
}

async function confirm(call: SignedInCall) {
  await provePassword(call.user, call.json.password, 'NEW_PASSWORD_NOT_CONFIRMED');
  return { password_confirmed: true, ...renewIn(call.session) };
}
