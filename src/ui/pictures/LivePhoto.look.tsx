import type { Looks } from '../look/Stage';
import { LivePhotoView } from './LivePhoto';
import { selfieWords } from './LiveSelfie';

const nothing = () => undefined;
const page = { words: selfieWords, onTake: nothing, onClose: nothing };

export default {
  opening: <LivePhotoView {...page} ready={false} busy={false} />,
  ready: <LivePhotoView {...page} ready busy={false} />,
  taking: <LivePhotoView {...page} ready busy />,
} satisfies Looks;
