import { Text } from 'react-native';

/** What the toolkit itself costs: a line of text, and a request whose answer nobody shows. */
export function App() {
  return <Text role="heading">Ready</Text>;
}

/** The request that the app makes, with its headers and its time limit. */
async function poll(path = '/bench/rows', more = {}) {
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), 20_000);
  const headers = {
    Accept: 'application/json',
    'Cache-Control': 'no-store',
    'X-Vuro-Client-Version': '0.99.0',
    ...more,
  };
  await (await fetch(path, { headers, signal: stop.signal, redirect: 'error' })).json();
  clearTimeout(timer);
}

Object.assign(globalThis, { poll });
