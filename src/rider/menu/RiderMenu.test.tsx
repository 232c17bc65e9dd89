import { render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderMenu } from './RiderMenu';

// Jest loads nothing on demand.
jest.mock('react', () => ({ ...jest.requireActual('react'), lazy: () => () => null }));

const api = {
  epoch: 1,
  session: { user: { id: 'u1' } },
  request: () => new Promise(() => {}),
} as unknown as ApiClient;
const host = {
  api,
  jobs: [],
  onClose: () => undefined,
  onAccount: () => undefined,
  onMessages: () => undefined,
  onActivity: () => undefined,
  onLogOut: () => undefined,
};

test('the menu knows a rider whose account was read after the home had opened', async () => {
  const profile = {
    ok: true,
    user: { id: 'u1' },
    profile: { first_name: 'Thandi' },
    roles: ['RIDER'],
  } as unknown as ComponentProps<typeof RiderMenu>['profile'];
  const menu = (more: Pick<ComponentProps<typeof RiderMenu>, 'open' | 'profile'>) => (
    <LayerHost>
      <RiderMenu {...host} {...more} />
    </LayerHost>
  );
  await render(menu({ open: false, profile: null }));
  await screen.rerender(menu({ open: true, profile }));
  expect(await screen.findByText('Thandi')).toBeVisible();
});
