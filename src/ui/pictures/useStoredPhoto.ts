import { useEffect, useEffectEvent, useState } from 'react';

/**
 * What a picture can be drawn from; empty until it is there. A stored one is read into memory: what a phone loads as
 * a picture, it also writes into its cache.
 */
export function useStoredPhoto(address: string, onFail: () => void = () => undefined): string {
  const [read, setRead] = useState({ address: '', uri: '' });
  const stored = address.startsWith('https:');
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    if (!stored) return;
    const stop = new AbortController();
    readPhoto(address, stop.signal).then(
      (uri) => stop.signal.aborted || setRead({ address, uri }),
      () => stop.signal.aborted || fail(),
    );
    return () => stop.abort();
  }, [address, stored]);
  if (!stored) return address;
  return read.address === address ? read.uri : '';
}

async function readPhoto(address: string, signal: AbortSignal): Promise<string> {
  const answer = await fetch(address, { signal, headers: { 'Cache-Control': 'no-store' } });
  if (!answer.ok) throw new Error(`${answer.status}`);
  const blob = await answer.blob();
  return new Promise((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(String(reader.result));
    reader.onerror = fail;
    reader.readAsDataURL(blob);
  });
}
