import { fireEvent, render, screen } from '@testing-library/react-native';
import { meProfile } from '../../core/records/meProfile';
import { HomeHeader, type HomeHeaderProps } from './headers';

jest.mock('../pictures/readPhoto', () => ({ readPhoto: async (address: string) => `data:${address}` }));

const photo = 'https://api.test/photos/1.jpg';
const show = (props: Omit<HomeHeaderProps, 'onProfile'>, profile: object, onProfile = jest.fn()) =>
  render(<HomeHeader {...props} onProfile={onProfile} profile={meProfile({ roles: [], profile })} />);
const image = () => screen.container.queryAll(({ type }) => type === 'Image')[0];

test.each([
  [0, 'New rider'],
  [9, 'Introductory'],
  [10, null],
  [1.5, null],
  [-1, null],
  [undefined, null],
])('%s completed rides: %s', async (completedRides, chip) => {
  await show({ role: 'rider', completedRides }, {});
  expect(screen.queryByText(/New rider|Introductory/)?.props.children ?? null).toBe(chip && `● ${chip}`);
});

test('a rider’s photo shows only once it was added or verified; a driver’s always', async () => {
  const profile = { display_name: 'Thandi M', profile_photo_url: '', profile_photo_path: photo };
  await show({ role: 'rider' }, profile);
  expect(image()).toBeUndefined();
  await show({ role: 'rider' }, { ...profile, profile_photo_added: true });
  expect(image()).toBeTruthy();
  await show({ role: 'driver' }, profile);
  expect(image()).toBeTruthy();
});

test('a photo that fails gives way to the initials until there is another', async () => {
  const view = await show({ role: 'driver' }, { profile_photo_url: photo });
  await fireEvent(image() as never, 'error');
  expect(image()).toBeUndefined();
  const other = meProfile({ roles: [], profile: { profile_photo_url: `${photo}?v=2` } });
  await view.rerender(<HomeHeader role="driver" onProfile={jest.fn()} profile={other} />);
  expect(image()).toBeTruthy();
});

test('without a menu its button opens the profile and says so', async () => {
  const onProfile = jest.fn();
  await show({ role: 'rider' }, { display_name: ' Thandi' }, onProfile);
  await fireEvent.press(screen.getByLabelText('Open account and profile'));
  expect(onProfile).toHaveBeenCalled();
  expect(screen.getByText('Welcome')).toBeVisible();
});
