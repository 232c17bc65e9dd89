import * as TaskManager from 'expo-task-manager';
import { AppState } from 'react-native';
import { defineLocationTask } from './backgroundLocation';

jest.mock('expo-location', () => ({}));
jest.mock('expo-task-manager', () => ({ isTaskDefined: () => false, defineTask: jest.fn() }));

test('a task is over at once while the app lives, but not when it finds a slow report or was started for one', async () => {
  AppState.currentState = 'background';
  const listen = jest.spyOn(AppState, 'addEventListener');
  const ends: (() => void)[] = [];
  defineLocationTask('position', () => new Promise((end) => ends.push(end)));
  const task = jest.mocked(TaskManager.defineTask).mock.calls[0]?.[1] as unknown as (
    it: object,
  ) => Promise<void>;
  const isOver = (run: Promise<void>) =>
    Promise.race([run.then(() => true), new Promise((later) => setTimeout(later, 5, false))]);

  const alone = task({});
  expect(await isOver(alone)).toBe(false);
  ends[0]?.();
  expect(await isOver(alone)).toBe(true);

  listen.mock.calls[0]?.[1]('active');
  expect(await isOver(task({}))).toBe(true);
  const next = task({});
  expect(await isOver(next)).toBe(false);
  ends[1]?.();
  expect(await isOver(next)).toBe(true);
});
