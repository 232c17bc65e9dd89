import { act, fireEvent, render, screen, userEvent } from '@testing-library/react-native';
import { useState } from 'react';
import { DeviceEventEmitter, Keyboard, StyleSheet, Text, TextInput } from 'react-native';
import { Press } from '../base/Press';
import { BackArrow } from '../page/BackArrow';
import { Shown } from '../Shown';
import { Layer } from './Layer';
import { LayerHost } from './LayerHost';
import { type Level, levels } from './stack';
import { useBack } from './useBack';

const back = () => act(() => DeviceEventEmitter.emit('hardwareBackPress'));

function Levels({ order }: { order: readonly Level[] }) {
  const [open, setOpen] = useState(0);
  return (
    <>
      <Press label="Next" onPress={() => setOpen(open + 1)} />
      {order.slice(0, open).map((level) => (
        <Layer key={level} level={level} kind="plain" label={level}>
          <Text>{`In ${level}`}</Text>
        </Layer>
      ))}
    </>
  );
}

test.each([
  ['bottom up', [...levels]],
  ['top down', [...levels].reverse()],
])('the emergency layer lies over every other, opened %s', async (_, order) => {
  await render(<Levels order={order} />, { wrapper: LayerHost });
  for (const _level of order)
    await fireEvent.press(screen.getByRole('button', { name: 'Next', includeHiddenElements: true }));
  const drawn = screen.getAllByText(/^In /, { includeHiddenElements: true });
  expect(drawn.map((text) => text.props.children)).toEqual(levels.map((level) => `In ${level}`));
  expect(screen.getAllByText(/^In /)).toEqual([screen.getByText('In emergency')]);
});

function Ride() {
  const [page, setPage] = useState(true);
  const [emergency, setEmergency] = useState(false);
  const call = () => setEmergency(true);
  const leaveAndCall = () => {
    setPage(false);
    call();
  };
  return (
    <>
      <Layer open={page} label="Page">
        <Layer kind="dialog" label="Question">
          <Press label="SOS" onPress={call} />
          <Press label="Leave" onPress={leaveAndCall} />
        </Layer>
      </Layer>
      <Layer level="emergency" open={emergency} onClose={() => setEmergency(false)} label="Emergency">
        <Text>Help is near</Text>
      </Layer>
    </>
  );
}

test('an emergency called from a dialog in a page opens over both, also while they close', async () => {
  await render(<Ride />, { wrapper: LayerHost });
  await userEvent.press(screen.getByRole('button', { name: 'SOS' }));
  expect(screen.getByText('Help is near')).toBeVisible();
  expect(screen.queryByRole('button')).toBeNull();
  await back();
  await userEvent.press(screen.getByRole('button', { name: 'Leave' }));
  expect(screen.getByText('Help is near')).toBeVisible();
  expect(screen.queryByRole('button', { includeHiddenElements: true })).toBeNull();
});

type Hear = (name: string) => void;

function Answer({ name, hear, passes = false }: { name: string; hear: Hear; passes?: boolean }) {
  useBack(() => {
    hear(name);
    return !passes;
  });
  return null;
}

function Steps({ hear }: { hear: Hear }) {
  const [step, setStep] = useState(2);
  useBack(() => {
    if (step === 1) return false;
    hear('step');
    setStep(1);
  });
  return <Text>Step {step}</Text>;
}

function Wizard({ hear }: { hear: Hear }) {
  const [open, setOpen] = useState(true);
  return (
    <>
      <Answer name="root" hear={hear} />
      <Layer open={open} onClose={() => setOpen(false)} label="Page">
        <Answer name="page" hear={hear} passes />
        <Steps hear={hear} />
      </Layer>
    </>
  );
}

test('a press of the back button arrives once: inner steps, the layer, then the root', async () => {
  const heard: string[] = [];
  await render(<Wizard hear={(name) => heard.push(name)} />, { wrapper: LayerHost });
  await back();
  expect(heard).toEqual(['step']);
  await back();
  expect(heard).toEqual(['step', 'page']);
  expect(screen.queryByText(/Step/)).toBeNull();
  await back();
  expect(heard).toEqual(['step', 'page', 'root']);
});

test('the arrow on a page goes the way of the phone’s button: keyboard, inner steps, then away', async () => {
  const hear = jest.fn();
  const up = jest.spyOn(Keyboard, 'isVisible').mockReturnValueOnce(true);
  await render(
    <Layer label="Page">
      <BackArrow onPress={() => hear('left')} />
      <Steps hear={hear} />
    </Layer>,
    { wrapper: LayerHost },
  );
  const press = () => userEvent.press(screen.getByRole('button', { name: 'Back' }));
  await press();
  expect(hear).not.toHaveBeenCalled();
  await press();
  await press();
  expect(hear.mock.calls).toEqual([['step'], ['left']]);
  up.mockRestore();
});

test('a layer that cannot be closed keeps the press from what lies behind it', async () => {
  const hear = jest.fn();
  await render(
    <>
      <Answer name="root" hear={hear} />
      <Layer level="offline" label="Offline">
        <Text>No connection</Text>
      </Layer>
    </>,
    { wrapper: LayerHost },
  );
  await back();
  expect(hear).not.toHaveBeenCalled();
  expect(screen.getByText('No connection')).toBeVisible();
});

test('a question above a page that rests is withdrawn', async () => {
  const close = jest.fn();
  const app = (atWork: boolean) => (
    <Shown when={!atWork} rests>
      <Layer kind="dialog" label="Question" onClose={close}>
        <Text>Are you sure?</Text>
      </Layer>
    </Shown>
  );
  const { rerender } = await render(app(false), { wrapper: LayerHost });
  expect(close).not.toHaveBeenCalled();
  await rerender(app(true));
  expect(close).toHaveBeenCalledTimes(1);
});

test('a form above a page that rests hides with it, answers nothing, and comes back as it was', async () => {
  const hear = jest.fn();
  const app = (atWork: boolean) => (
    <>
      <Answer name="ride" hear={hear} />
      <Shown when={!atWork} rests>
        <Layer label="Form" onClose={() => hear('closed')}>
          <TextInput aria-label="Name" />
          <Layer kind="sheet" label="Choice" onClose={() => hear('closed')}>
            <Text>Either, or</Text>
          </Layer>
        </Layer>
      </Shown>
    </>
  );
  const { rerender } = await render(app(false), { wrapper: LayerHost });
  await fireEvent.changeText(screen.getByLabelText('Name', { includeHiddenElements: true }), 'Half a na');
  await rerender(app(true));
  expect(screen.queryByText('Either, or')).toBeNull();
  await back();
  expect(hear.mock.calls).toEqual([['ride']]);
  await rerender(app(false));
  expect(screen.getByText('Either, or')).toBeVisible();
  await back();
  expect(hear.mock.calls).toEqual([['ride'], ['closed']]);
});

test('a button at the foot stays above the keyboard while a bar lies over everything', async () => {
  await render(
    <>
      <Layer kind="bar" label="Your ride">
        <Text>CA 123</Text>
      </Layer>
      <Layer kind="sheet" label="Message">
        <Text testID="foot">Send</Text>
      </Layer>
    </>,
    { wrapper: LayerHost },
  );
  type View = ReturnType<typeof screen.getByTestId>;
  const above = (view: View | null): View[] => (view ? [view, ...above(view.parent)] : []);
  const around = above(screen.getByTestId('foot')).filter(({ props }) => props.onLayout);
  // The bar takes 100 of 800 points, the keyboard 300.
  const laid = (y: number) => ({
    nativeEvent: { layout: { x: 0, y, width: 400, height: 700 } },
    persist() {},
  });
  for (const [at, view] of around.entries()) await fireEvent(view, 'layout', laid(at === 0 ? 0 : 100));
  const keyboard = { screenX: 0, screenY: 500, width: 400, height: 300 };
  await act(() => DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: keyboard }));
  const kept = above(screen.getByTestId('foot')).map(({ props }) => {
    const { paddingBottom = 0, marginBottom = 0 } = StyleSheet.flatten(props.style) ?? {};
    return paddingBottom + marginBottom;
  });
  expect(kept.reduce((sum, each) => sum + each, 0)).toBe(300);
});
