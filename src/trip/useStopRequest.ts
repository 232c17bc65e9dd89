import { useState } from 'react';
import type { Point } from '../core/records/trip';
import { type RouteRequestProps, useRouteRequest } from './useRouteRequest';

/** The same talk on a card: with the stop that is being chosen, and the page on which a driver answers. */
export function useStopRequest({ active = true, ...props }: RouteRequestProps & { active?: boolean }) {
  const request = useRouteRequest(props);
  const { change, mine, asked, role } = request;
  const [adding, setAdding] = useState(false);
  const [place, setPlace] = useState<Point | null>(null);
  /** The page belongs to one change: it never opens by itself for the next. */
  const [reviewed, setReviewed] = useState('');
  const close = () => {
    setAdding(false);
    setPlace(null);
  };
  // It is asked for, and the form that comes back later is for another one.
  if (change && mine && adding) close();

  return {
    ...request,
    adding,
    place,
    // A contact that is added during an emergency is added on another page.
    reviewing: active && role === 'driver' && asked && reviewed === change?.id,
    onAdd: () => setAdding(true),
    onPlace: setPlace,
    onKeep: close,
    onPreview: () => place && request.ask({ stop: place }),
    onReview: (open: boolean) => setReviewed((open && change?.id) || ''),
  };
}
export type StopRequest = ReturnType<typeof useStopRequest>;
