import { act, render, screen } from '@testing-library/react-native';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import type { Role } from '../../core/buildConfig';
import { fakeBackend } from '../../core/fakeBackend';
import type { AccountSection } from '../../core/records/accountSections';
import { AccountScreen } from './AccountScreen';

type PageProps = Record<string, (() => void) | undefined> & { page?: string };
let mockPage: PageProps = {};
function MockPage(props: PageProps) {
  const [first] = useState(props.page);
  useEffect(() => {
    mockPage = props;
  });
  return <Text>{`opened for ${first}`}</Text>;
}
jest.mock('../screens', () => ({ screens: new Proxy({}, { get: () => MockPage }) }));

function hub(role: Role, section: AccountSection, heard: unknown[] = []) {
  const { api } = fakeBackend({});
  const hears = (what: string) => (value?: unknown) => heard.push(value ? `${what} ${value}` : what);
  return (
    <AccountScreen
      api={api}
      role={role}
      section={section}
      onSection={hears('section')}
      onTab={hears('tab')}
      onDriverProfileChanged={hears('photo')}
      nativeControls={<Text>Switches of this phone</Text>}
      signOut={null}
      initialPlaceKind=""
    />
  );
}

test.each<[Role, AccountSection, string, string[]]>([
  ['rider', 'verification', 'onClose', ['section profile', 'tab home']],
  ['driver', 'portal-account', 'onProfileChanged', ['photo']],
  ['driver', 'portal-account', 'onManageVehicles', ['section portal-vehicles']],
  ['driver', 'portal-guides', 'onHelp', ['tab help']],
])('on a %s’s page %s, %s leads to %s', async (role, section, call, expected) => {
  const heard: unknown[] = [];
  await render(hub(role, section, heard));
  await act(async () => mockPage[call]?.());
  expect(heard).toEqual(expected);
});

test('sections that share a page begin afresh', async () => {
  await render(hub('driver', 'legal-terms'));
  await screen.rerender(hub('driver', 'legal-privacy'));
  expect(screen.getByText('opened for legal-privacy')).toBeTruthy();
});
