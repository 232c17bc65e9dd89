import { useEffect, useEffectEvent, useState } from 'react';
import type { DocumentFrameProps } from './documentFrame';

export const showsDocuments: boolean = true;

/** Whatever the file is, the browser takes it for a PDF: a web page would run as part of the app. */
export function DocumentFrame({ uri, title, onFail }: DocumentFrameProps) {
  const [shown, setShown] = useState('');
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    let copy = '';
    const stop = new AbortController();
    readPdf(uri, stop.signal).then(
      (pdf) => {
        if (stop.signal.aborted) return;
        copy = URL.createObjectURL(pdf);
        setShown(copy);
      },
      () => stop.signal.aborted || fail(),
    );
    return () => {
      stop.abort();
      URL.revokeObjectURL(copy);
    };
  }, [uri]);
  return <iframe src={shown || undefined} title={title} style={{ flex: 1, width: '100%', border: 0 }} />;
}

async function readPdf(address: string, signal: AbortSignal): Promise<Blob> {
  const answer = await fetch(address, { signal });
  if (!answer.ok) throw new Error(`${answer.status}`);
  return new Blob([await answer.blob()], { type: 'application/pdf' });
}

export const showElsewhere = async (uri: string, _isWanted: () => boolean) => uri;
