import { useEffect, useEffectEvent, useState } from 'react';
import { isStoredPhoto } from '../../core/photoAddress';
import { readPhoto } from './readPhoto';

/**
 * What a picture can be drawn from; empty until it is there. A stored one is read into memory: what a phone loads as
 * a picture, it also writes into its cache. None is read from anywhere but the company's own hosts. Where the address is
 * signed anew now and then, `photo` says that it is still the same picture.
 */
export function useStoredPhoto(
  address: string,
  onFail: () => void = () => undefined,
  photo = address,
): string {
  const [read, setRead] = useState({ photo: '', uri: '' });
  const stored = !/^(?:$|file:|data:|blob:)/.test(address);
  const fail = useEffectEvent(onFail);
  const begin = useEffectEvent(async (signal: AbortSignal) => {
    if (!isStoredPhoto(address)) throw new Error('PHOTO_ADDRESS_REFUSED');
    return readPhoto(address, signal);
  });
  useEffect(() => {
    if (!stored) return;
    const stop = new AbortController();
    begin(stop.signal).then(
      (uri) => stop.signal.aborted || setRead({ photo, uri }),
      () => stop.signal.aborted || fail(),
    );
    return () => stop.abort();
  }, [photo, stored]);
  if (!stored) return address;
  return read.photo === photo ? read.uri : '';
}
