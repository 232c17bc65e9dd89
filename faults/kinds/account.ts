import { type ComponentProps, createElement, useState } from 'react';
import type { User } from '../../service/world.ts';
import { useAction } from '../../src/core/useAction.ts';
import { usePolling } from '../../src/core/usePolling.ts';
import { useAccountEditor } from '../../src/driver/portal/account/useAccountEditor.ts';
import { readPortalAccount } from '../../src/driver/portal/portalRecords.ts';
import { SafetyPins } from '../../src/driver/safety/SafetyPins.tsx';
import type { SafetyPinsView } from '../../src/driver/safety/SafetyPinsView.tsx';
import { readConfiguration } from '../../src/driver/safety/safetyConfiguration.ts';
import { useDeletion } from '../../src/driver/settings/useDeletion.ts';
import { usePasswordPage } from '../../src/driver/settings/usePasswordPage.ts';
import { RiderGenderDeclaration } from '../../src/rider/account/RiderGenderDeclaration.tsx';
import { useRiderPassword } from '../../src/rider/account/useRiderPassword.ts';
import { type Behind, failed, kindOf, pageOf } from '../kind.ts';
import type { Running } from '../phone.ts';
import { recordOf } from '../service.ts';
import { pinOf } from './safety.ts';

type Api = Pick<Running, 'api'>;

const passwordOf = ({ password }: User) => Buffer.from(password?.hash ?? '').toString();
const givePassword = (person: User) => {
  person.password = { salt: Buffer.from(''), hash: Buffer.from('The first password') };
};

const ridersPassword = pageOf(({ api }: Api) => useRiderPassword(api));
const ofRider = kindOf<Behind<typeof ridersPassword>>({
  role: 'RIDER',
  prepare: givePassword,
  page: ({ api }) => ridersPassword({ api }),
  wish: ({ busy, stage, unconfirmed }, next) =>
    busy || stage !== 'change' || unconfirmed ? undefined : `Another password ${next}`,
  steps: (mark, person) => [
    ({ clearForm }) => clearForm(),
    ({ edit }) => edit('current')(passwordOf(person)),
    ({ edit }) => edit('password')(mark),
    ({ edit }) => edit('confirm')(mark),
    ({ save }) => save(),
  ],
  said: ({ busy, stage, unconfirmed, error }) =>
    busy ? 'busy' : stage === 'success' ? 'done' : unconfirmed ? 'open' : error ? 'refused' : 'quiet',
  goOn: ({ unconfirmed, confirmChange }) => unconfirmed && confirmChange(),
  kept: (person) => [passwordOf(person)],
});

const driversPassword = pageOf(({ api }: Api) => usePasswordPage(api));
const ofDriver = kindOf<Behind<typeof driversPassword>>({
  role: 'DRIVER',
  prepare: givePassword,
  page: ({ api }) => driversPassword({ api }),
  wish: ({ busy, mode, uncertain }, next) =>
    busy || mode !== 'change' || uncertain ? undefined : `Another password ${next}`,
  steps: (mark, person) => [
    ({ change }) => change({ current: passwordOf(person), next: mark, again: mark }),
    ({ save }) => save(),
  ],
  said: ({ busy, mode, uncertain, problem }) =>
    busy ? 'busy' : mode === 'changed' ? 'done' : uncertain ? 'open' : problem ? 'refused' : 'quiet',
  goOn: ({ uncertain, check }) => uncertain && check(),
  kept: (person) => [passwordOf(person)],
});

/** What its choice, its button and its notice are given. */
type Gender = {
  value?: string;
  onChange?: (choice: string) => void;
  onPress?: () => void;
  disabled?: boolean;
  message?: string;
};
const gender = kindOf<Gender>({
  role: 'RIDER',
  page: ({ api }) => createElement(RiderGenderDeclaration, { api }),
  wish: ({ onChange }) => (onChange ? 'FEMALE' : null),
  steps: () => [({ onChange }) => onChange?.('FEMALE'), ({ onPress }) => onPress?.()],
  said: ({ value, disabled, message }) => (value && disabled ? 'busy' : message ? failed(message) : 'quiet'),
  shows: ({ onChange }) => (onChange ? [] : ['FEMALE']),
  goOn: ({ value, onPress }) => value && onPress?.(),
  kept: (person) => (person.gender ? [person.gender] : []),
});

const accountPage = pageOf(({ api }: Api) => {
  const account = usePolling(() => readPortalAccount(api), api.session?.user.id ?? '', 60_000);
  const none = () => undefined;
  return { account, ...useAccountEditor(api, account, { onBegin: none, onProfileChanged: none }) };
});
const company = kindOf<Behind<typeof accountPage>>({
  role: 'DRIVER',
  page: ({ api }) => accountPage({ api }),
  wish: ({ account, busy, edit }, next) => (account.data && !busy && !edit ? `Company ${next}` : undefined),
  steps: (mark) => [
    ({ begin }) => begin('company'),
    ({ edit, change }) => edit !== null && change({ billing_company_name: mark }),
    ({ save }) => save(),
  ],
  said: ({ busy, told, uncertain, error }) =>
    busy ? 'busy' : told?.mood === 'good' ? 'done' : uncertain ? 'open' : error ? failed(error) : 'quiet',
  shows: ({ account }) => account.data && [account.data.invoice_profile.billing_company_name ?? ''],
  // Once the account shows the new name, the form is closed; else it is saved again.
  goOn({ account, edit, uncertain, checkSaved, save, close }) {
    if (!edit) return void account.refresh();
    if (uncertain) return checkSaved();
    const saved = account.data?.invoice_profile.billing_company_name;
    return saved === edit.form.billing_company_name ? close() : save();
  },
  kept: (person) => [
    recordOf(person, '/v1/driver/portal/account').invoice_profile.billing_company_name ?? '',
  ],
});

function Pins({ api }: Api) {
  const [notice, onNotice] = useState('');
  const { data, error, refresh } = usePolling(
    async () => readConfiguration(await api.request('/v1/driver/safety/configuration')),
    api.session?.user.id ?? '',
    60_000,
  );
  return createElement(SafetyPins, {
    ...{ api, action: useAction(), notice, onNotice, configuration: data ?? null, configurationError: error },
    ...{ checkin: null, checkinError: '', onChanged: refresh, onCheckin() {}, onBack() {} },
  });
}
const pins = kindOf<ComponentProps<typeof SafetyPinsView>>({
  role: 'DRIVER',
  prepare: givePassword,
  page: ({ api }) => createElement(Pins, { api }),
  wish: ({ configuration, busy }, next) => (configuration && !busy ? String(5000 + next) : undefined),
  steps: (mark, person) => [
    ({ onEntry }) => onEntry({ normal: mark, normalAgain: mark, password: passwordOf(person) }),
    ({ onSave }) => onSave(),
  ],
  said: ({ busy, notice, error }) => (busy ? 'busy' : notice ? 'done' : error ? failed(error) : 'quiet'),
  // The password is asked for anew each time.
  goOn: ({ onSave }) => onSave(),
  kept: (person) => [pinOf(person)],
});

const deletionPage = pageOf(({ api }: Api) => useDeletion(api));
const deletion = kindOf<Behind<typeof deletionPage>>({
  role: 'DRIVER',
  prepare: givePassword,
  page: ({ api }) => deletionPage({ api }),
  wish: ({ review, busy, none }) => (busy || !review ? undefined : none ? 'deletion' : null),
  steps: (_, person) => [
    ({ setAcknowledged }) => setAcknowledged(true),
    ({ toVerify }) => toVerify(),
    ({ setPassword }) => setPassword(passwordOf(person)),
    ({ toConfirm }) => toConfirm(),
    ({ send }) => send(),
  ],
  said: ({ busy, submitted, error }) =>
    busy ? 'busy' : submitted ? 'done' : error ? failed(error) : 'quiet',
  shows: ({ review, submitted }) => review && (review.deletion || submitted ? ['deletion'] : []),
  goOn: ({ refresh }) => refresh(),
  kept: (person) => (recordOf(person, '/v1/driver/phase10/deletion/review').deletion ? ['deletion'] : []),
});

export const account = {
  'rider’s gender': gender,
  'rider’s password': ofRider,
  'driver’s password': ofDriver,
  'driver’s company': company,
  'safety PIN': pins,
  'account deletion': deletion,
};
