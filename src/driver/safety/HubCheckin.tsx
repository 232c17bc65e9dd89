import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useRest } from '../../core/resting';
import type { ActionState } from '../../core/useAction';
import { Txt } from '../../ui/base/Txt';
import { H, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { answerCheckin, type Checkin, type CheckinPhase } from './checkin';
import { HiddenField, HubPage } from './hubKit';
import { pinLengths } from './pinRules';

type Props = {
  api: ApiClient;
  action: ActionState;
  checkin: Checkin | null;
  policy: unknown;
  onRefresh: () => Promise<unknown>;
  onBack: () => void;
};

/** The same question as during a trip, for a driver who looks for it among the safety settings. */
export function HubCheckin({ api, action, checkin, policy, onRefresh, onBack }: Props) {
  const [pin, setPin] = useState('');
  const [phase, setPhase] = useState<CheckinPhase>('entry');
  useRest(() => setPin(''));

  const submit = () => {
    if (!checkin || !pin.trim()) return;
    void action.run(async () => {
      setPin('');
      setPhase(await answerCheckin(api, checkin, pin));
      await onRefresh();
    });
  };

  return (
    <HubPage title="Vuro Safety Check-In" onBack={onBack}>
      <TitledCard title="Vuro Safety Check-In" icon="lock">
        {phase === 'resolved' || phase === 'received' ? (
          <>
            <H text={phase === 'resolved' ? 'Check-In Resolved' : 'Response received'} />
            <Txt>
              {phase === 'resolved'
                ? 'Your normal safety PIN has confirmed that you are safe.'
                : 'You can continue using the app.'}
            </Txt>
            <DriverAction title="Continue" onPress={onBack} />
          </>
        ) : (
          <>
            <Txt>Vuro needs you to confirm that you are safe.</Txt>
            <ErrorNotice
              message={
                phase === 'incorrect'
                  ? 'That PIN was not recognised. Your safety check-in remains unresolved.'
                  : ''
              }
            />
            <ErrorNotice message={action.error} />
            <HiddenField
              label="Enter your safety PIN"
              value={pin}
              onChangeText={setPin}
              keyboardType="number-pad"
              maxLength={pinLengths(policy)?.[1] ?? 20}
            />
            <DriverAction
              title={phase === 'incorrect' ? 'Try Again' : 'Submit PIN'}
              disabled={action.busy || !checkin || !pin.trim()}
              onPress={submit}
            />
            <Txt muted>Keep your PIN private.</Txt>
          </>
        )}
      </TitledCard>
    </HubPage>
  );
}
