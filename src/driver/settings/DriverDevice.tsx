import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useRest } from '../../core/resting';
import { useAction } from '../../core/useAction';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { openPhoneSecuritySettings } from '../../device/phoneLock';
import { type PhoneSecurity, readPhoneSecurity } from '../../device/phoneSecurity';
import { DeviceView } from './DeviceView';
import { checkPhone, type PhoneLink, readReference } from './phoneLink';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Device({ api, onNavigate }: Props) {
  const userId = api.session?.user.id ?? '';
  const [link, setLink] = useState<PhoneLink | null>(null);
  const [lock, setLock] = useState<PhoneSecurity | null>(null);
  const [checked, setChecked] = useState(false);
  const [problem, setProblem] = useState('');
  const [reference, setReference] = useState<string | null>(null);
  const [password, setPassword] = useState<string | null>(null);
  const { busy, run } = useAction();
  const reveals = useNewest();

  /** Whatever was about to be shown stays hidden. */
  const hide = () => {
    reveals.drop();
    setReference(null);
    setPassword(null);
  };

  const check = ({ links = false } = {}) =>
    run(async () => {
      setProblem('');
      hide();
      try {
        setLock(await readPhoneSecurity());
        setLink(await checkPhone(api, userId, links));
        if (links) setChecked(true);
      } catch {
        setProblem('Could not check this device. Please verify your connection and try again.');
      }
    });
  const look = useEffectEvent(() => void check());
  useEffect(() => look(), []);
  useForeground(() => void readPhoneSecurity().then(setLock), hide);
  useRest(hide);

  const reveal = () =>
    run(async () => {
      if (!password) return;
      const still = reveals.begin();
      setProblem('');
      try {
        const found = await readReference(api, userId, password);
        if (!still()) return;
        setReference(found);
        setPassword(null);
      } catch {
        if (!still()) return;
        setPassword('');
        setProblem(
          'Account verification failed, or the reference is temporarily unavailable. Please try again.',
        );
      }
    });

  return (
    <DeviceView
      {...{ link, lock, checked, problem, reference, password, busy }}
      onPassword={setPassword}
      onHide={hide}
      onReveal={reveal}
      onCheck={() => void check({ links: true })}
      onPhoneSettings={() =>
        void openPhoneSecuritySettings().catch(() =>
          setProblem('Phone security settings could not be opened. Please open Settings on your phone.'),
        )
      }
      onNavigate={onNavigate}
    />
  );
}
