import type { Looks } from '../look/Stage';
import { Zoom } from './Zoom';

const page = `<svg xmlns="http://www.w3.org/2000/svg" width="1500" height="2000"><rect width="100%" height="100%" fill="#cfe0f8"/><text x="120" y="400" font-size="180">Licence</text></svg>`;

export default {
  page: (
    <Zoom uri={`data:image/svg+xml,${encodeURIComponent(page)}`} label="Licence" onError={() => undefined} />
  ),
} satisfies Looks;
