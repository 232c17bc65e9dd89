import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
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
