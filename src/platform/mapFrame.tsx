import { useEffect, useRef } from 'react';
import { WebView } from 'react-native-webview';

export type MapFrameProps = {
  /** The whole page; a new one loads anew. */
  html: string;
  /** Runs in the page once it has loaded, and again whenever it changes. */
  script: string;
  background: string;
  onMessage: (text: string) => void;
  onFailure: (reason: 'not-loaded' | 'stopped') => void;
};

/** A web page of the app's own, shut in: it opens nothing, reads no files and keeps nothing. */
export function MapFrame({ html, script, background, onMessage, onFailure }: MapFrameProps) {
  const view = useRef<WebView<object>>(null);
  useEffect(() => view.current?.injectJavaScript(script), [script]);
  return (
    <WebView<object>
      ref={view}
      source={{ html }}
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url }) => url === 'about:blank'}
      setSupportMultipleWindows={false}
      mixedContentMode="never"
      javaScriptEnabled
      domStorageEnabled={false}
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      geolocationEnabled={false}
      androidLayerType="hardware"
      // On a page that scrolls, a finger on the map moves the map.
      nestedScrollEnabled
      style={{ flex: 1, backgroundColor: background }}
      onLoad={() => view.current?.injectJavaScript(script)}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onError={() => onFailure('not-loaded')}
      onRenderProcessGone={() => onFailure('stopped')}
      onContentProcessDidTerminate={() => onFailure('stopped')}
    />
  );
}
