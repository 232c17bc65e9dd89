import { fireEvent, render, screen } from '@testing-library/react-native';
import { LayerHost } from '../ui/layers/LayerHost';
import { LogOutDialog } from './LogOutDialog';
import { atStart } from './rootState';
import type { Root } from './useRoot';

test.each([
  ['their account is checked', false, 1],
  ['they are signed out', true, 0],
])('whether a driver can take back the wish to log out while %s', async (_, checked, times) => {
  const change = jest.fn();
  const state = { ...atStart('driver'), logoutDialogOpen: true, checked };
  const root = { state, busy: true, error: '', clearError: () => undefined, change } as unknown as Root;
  await render(
    <LayerHost>
      <LogOutDialog root={root} />
    </LayerHost>,
  );
  expect(screen.queryByText('Signing out…') !== null).toBe(checked);
  await fireEvent.press(screen.getByText('Cancel'));
  expect(change).toHaveBeenCalledTimes(times);
});
