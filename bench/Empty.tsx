import { Text } from 'react-native';

/** What the toolkit itself costs: a line of text, and a request whose answer nobody shows. */
export function App() {
  return <Text role="heading">Ready</Text>;
}

Object.assign(globalThis, { poll: async () => void (await (await fetch('/bench/rows')).json()) });
