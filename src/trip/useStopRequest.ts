import { useState } from 'react';
import type { Point } from '../core/records/trip';
import { type RouteRequestProps, useRouteRequest } from './useRouteRequest';

/** `useRouteRequest` for the stop card, with the stop that is being chosen and the page on which a driver answers. */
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
  // The stop has been asked for. When the form comes back, it is for the next one.
  if (change && mine && adding) close();

  return {
    ...request,
    adding,
    place,
    // A driver who adds an emergency contact does so on another page, which this one mustn't cover.
    reviewing: active && role === 'driver' && asked && reviewed === change?.id,
    onAdd: () => setAdding(true),
    onPlace: setPlace,
    onKeep: close,
    onPreview: () => place && request.ask({ stop: place }),
    onReview: (open: boolean) => setReviewed((open && change?.id) || ''),
  };
}
export type StopRequest = ReturnType<typeof useStopRequest>;
