import type { TextInputProps } from 'react-native';

export type Input = { focus: () => void };

/** The text fields of a page by name, to move the focus between them. */
export function createInputs<Name extends string>() {
  const held = new Map<Name, Input | null>();
  return {
    hold: (name: Name) => (input: Input | null) => void held.set(name, input),
    focus: (name: Name) => held.get(name)?.focus(),
  };
}

/** "Next" on the keyboard: the keyboard stays, and the focus goes on. */
export const next = (go: () => void): TextInputProps => ({
  returnKeyType: 'next',
  submitBehavior: 'submit',
  onSubmitEditing: go,
});
export const done = (act: () => unknown): TextInputProps => ({
  returnKeyType: 'done',
  onSubmitEditing: () => void act(),
});
