import { useEffect, useLayoutEffect, useRef } from 'react';
import type { MapFrameProps } from './mapFrame';

export type { MapFrameProps };

/** A frame without an origin of its own: whatever runs in it reaches the app through messages only. */
export function MapFrame({ html, script, background, onMessage }: MapFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const run = () => frame.current?.contentWindow?.postMessage(script, '*');
  useEffect(run, [script]);
  // Before the frame can speak: a page that fails at once says so only once.
  useLayoutEffect(() => {
    const listen = ({ source, data }: MessageEvent) => {
      if (source === frame.current?.contentWindow && typeof data === 'string') onMessage(data);
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, [onMessage]);
  return (
    <iframe
      ref={frame}
      title="Map"
      sandbox="allow-scripts"
      srcDoc={html.replace('<head>', `<head><script>(${bridge})()</script>`)}
      onLoad={run}
      style={{ width: '100%', height: '100%', border: 0, background }}
    />
  );
}

// What a phone's web view does for its page: passes texts out and runs the scripts that the app sends in.
const bridge = `function () {
  window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, '*') };
  addEventListener('message', ({ source, data }) => {
    if (source !== parent) return;
    const script = document.createElement('script');
    script.textContent = data;
    document.head.append(script);
    script.remove();
  });
}`;
