import { act, fireEvent, render, screen } from '@testing-library/react-native';
// biome-ignore lint/correctness/noUnresolvedImports: only Jest and the type check find this folder's index.
import { createGestureController } from 'react-native-gesture-handler/jest-utils';
import type { ApiClient } from '../../core/apiClient';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverHamburgerMenu } from './DriverHamburgerMenu';

async function open(answers: Record<string, object>) {
  const done: string[] = [];
  const api = {
    request: async (path: string) => answers[path] ?? Promise.reject(new Error(path)),
  } as unknown as ApiClient;
  await render(
    <LayerHost>
      <DriverHamburgerMenu
        api={api}
        visible
        profile={null}
        unread={0}
        onClose={() => done.push('closed')}
        onNavigate={(id) => done.push(id)}
        onLogOut={() => done.push('log out')}
      />
    </LayerHost>,
  );
  return done;
}

test('one press leads to one page, however often the menu is pressed while it closes', async () => {
  const done = await open({});
  await fireEvent.press(screen.getByTestId('vuro-driver-menu-safety'));
  await fireEvent.press(screen.getByTestId('vuro-driver-menu-logout'));
  expect(done).toEqual(['closed', 'safety']);
});

test.each([
  [-60, -700, []],
  [-70, 0, ['closed']],
  [-40, -900, ['closed']],
  [90, 900, []],
])('a swipe of %s points at %s a second: %s', async (translationX, velocityX, expected) => {
  const done = await open({});
  const finger = createGestureController('driver-menu');
  await act(() => {
    finger.begin();
    finger.activate();
    finger.end({ translationX, velocityX });
  });
  expect(done).toEqual(expected);
});

test('it shows what arrives and does without the rest', async () => {
  await open({
    '/v1/me': { roles: ['DRIVER'], profile: { first_name: 'Thandi', last_name: 'Mokoena' } },
    '/v1/driver/rating-details': { count: 8, average: 4.9 },
    '/v1/driver/menu-performance': { ok: true },
  });
  expect(screen.getByText('Thandi Mokoena')).toBeVisible();
  expect(screen.getByLabelText('Rated by passengers: 4.9')).toBeVisible();
  expect(screen.getByLabelText('Driver score unavailable')).toBeVisible();
});
