import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useRest } from '../../core/resting';
import type { ActionState } from '../../core/useAction';
import type { Checkin } from './checkin';
import { validatePins } from './pinRules';
import { noEntries, SafetyPinsView } from './SafetyPinsView';
import type { SafetyConfiguration } from './safetyConfiguration';

type Props = {
  api: ApiClient;
  action: ActionState;
  configuration: SafetyConfiguration | null;
  configurationError: string;
  checkin: Checkin | null;
  checkinError: string;
  notice: string;
  onNotice: (text: string) => void;
  /** Reads the configuration again. */
  onChanged: () => Promise<unknown>;
  onCheckin: () => void;
  onBack: () => void;
};

export function SafetyPins({ api, action, onNotice, onChanged, ...page }: Props) {
  const [entries, setEntries] = useState(noEntries);
  useRest(() => setEntries(noEntries));
  const { password, normal, normalAgain, duress, duressAgain } = entries;
  const problem = validatePins(normal, normalAgain, duress, duressAgain, page.configuration?.pins.policy);

  const save = () => {
    if (problem || !password) return;
    onNotice('');
    void action.run(async () => {
      try {
        await api.request('/v1/driver/safety/pins', 'PATCH', {
          current_password: password,
          ...(normal && { normal_pin: normal, normal_pin_confirmation: normalAgain }),
          ...(duress && { duress_pin: duress, duress_pin_confirmation: duressAgain }),
        });
      } finally {
        setEntries((now) => ({ ...now, password: '' }));
      }
      setEntries(noEntries);
      onNotice('Safety PINs updated.');
      await onChanged();
    });
  };

  return (
    <SafetyPinsView
      {...page}
      entries={entries}
      problem={problem}
      busy={action.busy}
      error={action.error}
      onEntry={(entry) => setEntries({ ...entries, ...entry })}
      onSave={save}
    />
  );
}
