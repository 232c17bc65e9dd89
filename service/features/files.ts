import { readPreview } from '../core/previews.ts';
import { Refusal } from '../core/refusal.ts';
import { Content, route } from '../core/router.ts';
import { readFile } from '../core/store.ts';
import { receiveUpload } from '../core/uploads.ts';

export const routes = [
  // A picture can carry no token, so its name is the secret: 122 random bits.
  route('GET', '/files/:id', ({ params }) => {
    const file = readFile(params.id);
    if (!file) throw new Refusal(404, 'FILE_NOT_FOUND');
    return new Content(file.type, file.bytes, 'private, max-age=31536000, immutable');
  }),

  // Nothing keeps what it shows: the address is good for minutes, and the picture for one look.
  route('GET', '/previews/:token', ({ params }) => {
    const { type, bytes } = readPreview(params.token);
    return new Content(type, bytes);
  }),

  route('PUT', '/uploads/:id/:secret', ({ params, headers, bytes }) => {
    receiveUpload(params.id, params.secret, { type: headers['content-type'] ?? '', bytes });
    return {};
  }),
];
