import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { Empty } from '../../ui/Empty';
import { Page } from '../../ui/layout';
import { Button, ErrorNotice } from '../../ui/riderKit';
import { isActiveDriver, type OnboardingState, onboardingState } from './onboardingState';

type Props = {
  api: ApiClient;
  initialState: OnboardingState;
  onRefreshAccount: () => Promise<void>;
  onSignOut?: () => void;
};

export function DriverOnboardingScreen({ api, initialState, onRefreshAccount, onSignOut }: Props) {
  const [state, setState] = useState(initialState);
  const { busy, error, run } = useAction();
  const refresh = () =>
    run(async () => {
      setState(onboardingState(await api.request('/v1/driver/onboarding/state')));
      await onRefreshAccount();
    });
  const status = state.driver?.driver_status?.replaceAll('_', ' ').toLowerCase() ?? 'incomplete';
  const next = isActiveDriver(state) ? 'Refresh it to start driving.' : 'Soon you’ll complete it here.';
  return (
    <Page>
      <Empty icon="document" title="Your application" text={`Status: ${status}. ${next}`} />
      <ErrorNotice message={error} />
      <Button title="Refresh status" disabled={busy} onPress={refresh} />
      {onSignOut ? <Button title="Log out" secondary onPress={onSignOut} /> : null}
    </Page>
  );
}
