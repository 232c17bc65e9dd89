import type { Route } from '../core/router.ts';

// What drivers type in their application, beside the documents: it goes into `applicationOf(user)`.
export const routes: Route[] = [];
