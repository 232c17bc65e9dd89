import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { isSecret, newSecret } from '../../core/secret';
import { thisPhone } from '../../platform/device';
import { accountContract } from './preferenceRecords';

const linkSchema = v.looseObject({
  ...accountContract,
  linked: v.boolean(),
  device_type: v.string(),
  device_model: v.nullable(v.string()),
  operating_system: v.string(),
  last_checked_at: v.nullable(v.string()),
  recovery_reference_masked: v.nullable(v.string()),
});
/** Whether, and since when, this phone belongs to the driver's account. */
export type PhoneLink = v.InferOutput<typeof linkSchema>;

const referenceSchema = v.looseObject({
  ...accountContract,
  recovery_reference: v.pipe(v.string(), v.regex(/^VURO-[\dA-F]{16}$/)),
});

const path = '/v1/driver/phase8/device';

/** Made once for each driver who uses this phone, and known to nobody but the backend. */
async function phoneToken(userId: string): Promise<string> {
  const key = `vuro.driver.phase8.device.${userId.replaceAll(/[^\da-f-]/gi, '')}`;
  const saved = await readLocalValue(key);
  if (isSecret(saved)) return saved;
  const made = newSecret();
  await writeLocalValue(key, made);
  return made;
}

/** `links` has the backend link the phone, if it isn't yet. */
export async function checkPhone(api: ApiClient, userId: string, links: boolean): Promise<PhoneLink> {
  const { type, model, system } = thisPhone();
  const body = {
    device_token: await phoneToken(userId),
    device_type: type,
    device_model: model,
    operating_system: system,
    enrol_if_missing: links,
  };
  return readAnswer(linkSchema, await api.request(`${path}/check`, 'POST', body));
}

export async function readReference(api: ApiClient, userId: string, password: string): Promise<string> {
  const body = { device_token: await phoneToken(userId), password };
  const answer = await api.request(`${path}/recovery-reference`, 'POST', body);
  return readAnswer(referenceSchema, answer).recovery_reference;
}
