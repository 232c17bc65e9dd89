import { fireEvent, render, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { Text } from 'react-native';
import { Locked } from '../base/Locked';
import { Press } from '../base/Press';
import { Foot } from './Foot';
import { Page } from './layout';

const step = (name: string) => (
  <Foot key={name}>
    <Text>{name}</Text>
  </Foot>
);

test('the foot has the button of the step that shows, and none after the last', async () => {
  await render(<Page>{step('Review')}</Page>);
  await screen.rerender(<Page>{step('Pay')}</Page>);
  expect(screen.getByText('Pay')).toBeOnTheScreen();
  expect(screen.queryByText('Review')).toBeNull();
  await screen.rerender(<Page />);
  expect(screen.queryByText('Pay')).toBeNull();
});

function Begun({ onBegin }: { onBegin: () => void }) {
  useEffect(onBegin, [onBegin]);
  return <Text>Pay</Text>;
}

test('a foot that is too tall moves once: its texts, which become smaller there, don’t bring it back', async () => {
  const drawn = jest.fn();
  const page = (
    <Page>
      <Foot>
        <Begun onBegin={drawn} />
      </Foot>
    </Page>
  );
  await render(page);
  for (const height of [5000, 100, 5000, 100]) {
    const foot = screen.getByText('Pay').parent;
    if (foot) await fireEvent(foot, 'layout', { nativeEvent: { layout: { height } } });
  }
  expect(drawn).toHaveBeenCalledTimes(2);
});

test('what can’t be changed while it is sent can’t be from the foot either', async () => {
  await render(
    <Page>
      <Locked on>
        <Foot>
          <Press label="Pay" onPress={jest.fn()} />
        </Foot>
      </Locked>
    </Page>,
  );
  expect(screen.getByLabelText('Pay')).toBeDisabled();
});
