import { useState } from 'react';
import { mapVendor } from '../core/build';
import { MapFrame } from '../platform/mapFrame';
import { type MapPage, type MapState, mapDocument, scriptJson } from './page/mapDocument';
import { mapGround } from './page/pageLook';

/** A message of the page, not yet checked. */
export type MapMessage = Readonly<Record<string, unknown>>;
type Props = MapPage & { state: MapState; onMessage: (message: MapMessage) => void };

/** The web view that holds the map page. A page is built once; from then on it only hears of new states. */
export function MapSurface({ state, onMessage, ...page }: Props) {
  return <LoadedPage key={JSON.stringify(page)} page={page} state={state} onMessage={onMessage} />;
}

function LoadedPage({ page, state, onMessage }: { page: MapPage } & Pick<Props, 'state' | 'onMessage'>) {
  const [html] = useState(() => mapDocument(page, state, mapVendor));
  return (
    <MapFrame
      html={html}
      script={`window.VuroMap && VuroMap.update(${scriptJson(state)}); true;`}
      background={mapGround(page.dark)}
      onMessage={(text) => {
        const message = readEnvelope(text, page.id);
        if (message) onMessage(message);
      }}
      onFailure={(reason) =>
        onMessage({ type: 'ERROR', code: reason === 'stopped' ? 'CONTEXT_LOST' : 'WEBVIEW_LOAD' })
      }
    />
  );
}

const longestMessage = 2000;

export function readEnvelope(text: string, id: string): MapMessage | null {
  if (text.length > longestMessage) return null;
  try {
    const envelope = Object(JSON.parse(text));
    const known = envelope.vuroMap === true && envelope.id === id;
    return known && typeof envelope.message === 'object' ? envelope.message : null;
  } catch {
    return null;
  }
}
