import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { WheelColumn } from './WheelColumn';

test('a wheel whose choice is gone takes the row that it stands on', async () => {
  const onSelect = jest.fn();
  const wheel = (items: string[], selectedIndex: number) => (
    <WheelColumn
      items={items}
      selectedIndex={selectedIndex}
      disabled={false}
      accessibilityLabel="Pickup date"
      say={(item) => item}
      render={(item) => <Text>{item}</Text>}
      onSelect={onSelect}
    />
  );
  const settle = () => act(() => new Promise((done) => requestAnimationFrame(done)));
  await render(wheel(['Mon', 'Tue'], 0));
  await settle();
  // Monday has no time left that could be booked.
  await screen.rerender(wheel(['Tue', 'Wed'], -1));
  await settle();
  const [list] = screen.getByLabelText('Pickup date').children;
  await fireEvent(list as never, 'scrollBeginDrag');
  await fireEvent(list as never, 'momentumScrollEnd', { nativeEvent: { contentOffset: { x: 0, y: 0 } } });
  expect(onSelect).toHaveBeenCalledWith('Tue');
});
