/*
 * Runs the preferences page inside a small stateful wrapper, because the page shows only the value
 * handed to it and keeps no copy. Presses and typing pass through that state before the saved
 * result is checked.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import type { RidePreferences } from '../plan';
import { PreferencesPage } from './RiderRidePreferences';

type Props = { before: RidePreferences; onSave: () => void };
function Page({ before, onSave }: Props) {
  const [value, setValue] = useState(before);
  return <PreferencesPage value={value} onChange={setValue} onClose={jest.fn()} onSave={onSave} />;
}

test('the driver is told what was chosen, and nothing that was only typed', async () => {
  const onSave = jest.fn();
  // Starts from a music request, so switching to loud music leaves 'jazz' behind in the state, and
  // the save has to turn it into an empty string.
  const before = {
    conversation: 'NO_PREFERENCE',
    audio: 'MUSIC_REQUEST',
    musicRequest: 'jazz',
    luggageAssistance: true,
    assistanceNotes: '',
  } as const;
  await render(<Page before={before} onSave={onSave} />);
  await fireEvent.press(screen.getByRole('radio', { name: /^Quiet ride/ }));
  await fireEvent.press(screen.getByRole('radio', { name: /^Loud music/ }));
  await fireEvent.changeText(screen.getByLabelText(/^Tell us what help/), ' two suitcases ');
  await fireEvent.press(screen.getByRole('button', { name: 'Save preferences' }));
  expect(onSave).toHaveBeenCalledWith({
    conversation: 'QUIET',
    audio: 'LOUD_MUSIC',
    musicRequest: '',
    luggageAssistance: true,
    assistanceNotes: 'two suitcases',
  });
});
