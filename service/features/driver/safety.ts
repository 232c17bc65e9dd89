/*
 * Lets a signed-in driver read and change their safety setup: the normal and duress PINs, the
 * emergency contacts and the dezoruvov switch. PINs and contacts are kept by the safety modules,
 * while the switch lives here in a table keyed by user id. The two meet in one rule: the switch
 * goes on only once both PINs exist, so a driver sets the PINs first.
 */
import { boolean } from 'valibot';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { table } from '../../core/store.ts';
import { provePassword } from '../../ownPassword.ts';
import {
  addEmergencyContact,
  changeEmergencyContact,
  emergencyContactsOf,
  rankEmergencyContact,
  removeEmergencyContact,
  trustedContactsOf,
} from '../../safety/contacts.ts';
import { changePins, pinsOf, policy } from '../../safety/pins.ts';
import { forDrivers } from '../../sessions.ts';
import type { User } from '../../world.ts';

const dezoRuvov = table<boolean>('dezoruvov');
/**
 * A driver who never touched the switch has no entry in the table and counts as off.
 */
const preference = (user: User) => ({
  contract: 'VURO_DRIVER_DEZORUVOV_PHASE6_V1',
  enabled: dezoRuvov.get(user.id) ?? false,
});

const contacts = '/v1/driver/safety/emergency-contacts';

export const routes = [
  forDrivers('GET', '/v1/driver/safety/configuration', ({ user }) => {
    // Of each PIN only its presence and the time of its last change go into the answer, so the
    // values stay on the server.
    const { normal, duress } = pinsOf(user);
    return {
      contract: 'VURO_DRIVER_SAFETY_PHASE5_V1',
      trusted_contacts_count: trustedContactsOf(user).length,
      emergency_contacts_count: emergencyContactsOf(user).length,
      pins: {
        normal: { configured: Boolean(normal), updated_at: normal?.updated_at },
        duress: { configured: Boolean(duress), updated_at: duress?.updated_at },
        policy,
      },
      dezoruvov: { status: preference(user).enabled ? 'ENABLED' : 'DISABLED' },
    };
  }),

  forDrivers('PATCH', '/v1/driver/safety/pins', async ({ user, json }) => {
    // The password comes first and is awaited: if the proof throws, `changePins` is never reached
    // and the old PINs stay.
    await provePassword(user, json.current_password);
    await changePins(user, json);
    return {};
  }),

  forDrivers('GET', '/v1/driver/dezoruvov/preferences', ({ user }) => preference(user)),
  forDrivers('PUT', '/v1/driver/dezoruvov/preferences', ({ user, json }) => {
    const wanted = read(boolean(), json.enabled, 'INVALID_DEZORUVOV_SETTING');
    const { normal, duress } = pinsOf(user);
    // Only switching on needs both PINs; `false` passes without them. The refusal comes before
    // `set`, so a refused call leaves the stored choice as it was.
    if (wanted && !(normal && duress)) throw new Refusal(409, 'PINS_NOT_CONFIGURED');
    dezoRuvov.set(user.id, wanted);
    return preference(user);
  }),

  forDrivers('GET', contacts, ({ user }) => ({ contacts: emergencyContactsOf(user) })),
  forDrivers('POST', contacts, ({ user, json }) => ({ contact: addEmergencyContact(user, json) })),
  forDrivers('PATCH', `${contacts}/:id`, ({ user, params, json }) => ({
    contact: changeEmergencyContact(user, params.id, json),
  })),
  forDrivers('PATCH', `${contacts}/:id/priority`, ({ user, params, json }) => ({
    contact: rankEmergencyContact(user, params.id, json.priority),
  })),
  forDrivers('DELETE', `${contacts}/:id`, ({ user, params, json }) => {
    removeEmergencyContact(user, params.id, json.replacement_primary_id);
    return {};
  }),
];
