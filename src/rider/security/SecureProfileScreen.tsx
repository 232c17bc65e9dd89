import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { Empty } from '../../ui/Empty';
import { Page } from '../../ui/layoutKit';
import { Button, ErrorNotice } from '../../ui/riderKit';
import { loadProfileSetup, type ProfileSetup } from './profileSetup';

type Props = {
  api: ApiClient;
  initial: ProfileSetup;
  onComplete: () => Promise<void>;
  onSaved?: (setup: ProfileSetup) => void;
  onSignOut: () => void;
  onExistingTrips?: () => void;
};

export function SecureProfileScreen({ api, onComplete, onSaved, onSignOut, onExistingTrips }: Props) {
  const { busy, error, run } = useAction();
  const check = () =>
    run(async () => {
      const setup = await loadProfileSetup(api);
      onSaved?.(setup);
      if (setup.completed) await onComplete();
    });
  return (
    <Page>
      <Empty
        icon="camera"
        title="Secure Your Profile"
        text="Your photo and this phone are still missing, and can’t be added here yet."
      />
      <ErrorNotice message={error} />
      <Button title="Check again" disabled={busy} onPress={check} />
      {onExistingTrips ? (
        <Button title="View existing trips and receipts" secondary onPress={onExistingTrips} />
      ) : null}
      <Button title="Sign out" secondary onPress={onSignOut} />
    </Page>
  );
}
