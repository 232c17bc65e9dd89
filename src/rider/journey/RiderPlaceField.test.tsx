import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import type { Point } from '../../core/records/trip';
import { suggestPlaces } from '../../maps/location';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderPlaceField } from './RiderPlaceField';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({ suggestPlaces: jest.fn() }));

function Page() {
  const [value, setValue] = useState<Point | null>(null);
  const [text, setText] = useState('');
  return (
    <RiderPlaceField
      label="Additional stop"
      value={value}
      draft={text}
      onDraft={setText}
      onChange={setValue}
      disabled={false}
    />
  );
}

test('only the last word typed is looked up, and what comes late for an older one never shows', async () => {
  jest.useFakeTimers();
  const answers: Record<string, (places: Point[]) => void> = {};
  jest.mocked(suggestPlaces).mockImplementation((text) => new Promise((done) => (answers[text] = done)));
  await render(
    <LayerHost>
      <Page />
    </LayerHost>,
  );
  const input = screen.getByLabelText('Additional stop');
  const type = async (text: string, wait = 650) => {
    await fireEvent.changeText(input, text);
    await act(async () => jest.advanceTimersByTime(wait));
  };
  const place = (address: string) => ({ lat: -26, lng: 28, address });
  await fireEvent(input, 'focus');
  await type('zo');
  await type('zoo', 600);
  await type('zoo l');
  await type('zoo lake');
  expect(Object.keys(answers)).toEqual(['zoo l', 'zoo lake']);
  await act(async () => answers['zoo lake']?.([place('Zoo Lake')]));
  await act(async () => answers['zoo l']?.([place('Zoo Lodge')]));
  expect(screen.queryByText('Zoo Lodge')).toBeNull();
  await fireEvent.press(screen.getByLabelText('Select Zoo Lake'));
  expect(input).toHaveDisplayValue('Zoo Lake');
  await type('Zoo Lake 2');
  expect(screen.queryByLabelText('View additional stop pin')).toBeNull();
});
