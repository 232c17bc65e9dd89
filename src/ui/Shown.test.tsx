import { render, screen } from '@testing-library/react-native';
import { BackHandler, Text } from 'react-native';
import { LayerHost } from './layers/LayerHost';
import { useBack } from './layers/useBack';
import { Shown } from './Shown';

function Shell({ name, onBack }: { name: string; onBack: (name: string) => void }) {
  useBack(() => onBack(name));
  return <Text>{name}</Text>;
}

test('only the shell that shows answers the back button, and both keep running', async () => {
  const press = jest.spyOn(BackHandler, 'addEventListener');
  const onBack = jest.fn();
  const page = (tab: string) => (
    <LayerHost>
      <Shown when={tab === 'account'}>
        <Shell name="account" onBack={onBack} />
      </Shown>
      <Shown when={tab === 'home'}>
        <Shell name="home" onBack={onBack} />
      </Shown>
    </LayerHost>
  );
  await render(page('account'));
  const back = press.mock.calls[0]?.[1] as () => void;
  back();
  await screen.rerender(page('home'));
  back();
  expect(onBack.mock.calls).toEqual([['account'], ['home']]);
  expect(screen.getByText('account', { includeHiddenElements: true })).toBeTruthy();
});
