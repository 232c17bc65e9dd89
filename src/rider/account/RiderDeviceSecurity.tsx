import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { useReading } from '../../core/useReading';
import { openPhoneSecuritySettings, readPhoneLock } from '../../device/phoneLock';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Layer } from '../../ui/layers/Layer';
import { profileError } from '../security/profileError';
import { loadProfileSetup } from '../security/profileSetup';
import { SecureProfileScreen } from '../security/SecureProfileScreen';
import { type PhoneStatus, RiderDeviceView } from './RiderDeviceView';

type Props = {
  api: ApiClient;
  onBack: () => void;
  onSignOut: () => void;
  onExistingTrips: () => void;
};

/** Whether this phone is linked to the account, and the way to what is still missing for that. */
export function RiderDeviceSecurity({ api, onBack, ...host }: Props) {
  const { data, state, read, put } = useReading<PhoneStatus | null>(null, 'loading');
  const [message, setMessage] = useState('');
  const looks = useNewest();
  const [settingUp, setSettingUp] = useState(false);

  async function refresh() {
    const still = looks.begin();
    const say = (failure: string) => void (still() && setMessage(failure));
    await read(async () => {
      try {
        const [setup, lock] = await Promise.all([loadProfileSetup(api), readPhoneLock()]);
        say('');
        return { setup, lock };
      } catch (error) {
        say(profileError(error));
        throw error;
      }
    });
  }
  const look = useEffectEvent(() => void refresh());
  useEffect(() => look(), []);
  useForeground(() => {
    if (!settingUp) void refresh();
  });

  return (
    <>
      <RiderDeviceView
        status={data}
        load={state}
        message={message}
        onBack={onBack}
        onSetUp={() => setSettingUp(true)}
        onCheck={() => void refresh()}
        onPhoneSettings={() =>
          void openPhoneSecuritySettings().catch(() =>
            setMessage(
              'Phone security settings couldn’t be opened. Open them manually, then return and check again.',
            ),
          )
        }
      />
      <Layer open={settingUp} label="Device security" onClose={() => setSettingUp(false)}>
        {data ? (
          <View style={{ flex: 1 }}>
            <RiderMenuHeader
              title="Device security"
              backLabel="Back to Device security"
              onBack={() => setSettingUp(false)}
            />
            <SecureProfileScreen
              api={api}
              initial={data.setup}
              onSaved={(setup) => put({ ...data, setup })}
              onComplete={async () => {
                setSettingUp(false);
                await refresh();
              }}
              {...host}
            />
          </View>
        ) : null}
      </Layer>
    </>
  );
}
