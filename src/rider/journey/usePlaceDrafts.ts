import { useState } from 'react';
import type { Job, Point, Stop } from '../../core/records/trip';

export type RouteMode = 'stops' | 'destination';
/** A place that is being chosen: what was typed, and the point once there is one. */
export type PlaceDraft = { point: Point | null; text: string };

const blank: PlaceDraft = { point: null, text: '' };
const none: Record<RouteMode, PlaceDraft> = { stops: blank, destination: blank };

/** Keeps the places that a rider is choosing when they leave the page, until the ride's route changes. */
export function usePlaceDrafts(job: Job, stops: readonly Stop[], newStop: Point | null) {
  const [drafts, setDrafts] = useState(
    newStop ? { ...none, stops: { point: newStop, text: newStop.address } } : none,
  );
  const route = JSON.stringify([stops.length, job.dropoff_lat, job.dropoff_lng]);
  const [known, setKnown] = useState(route);
  if (known !== route) {
    setKnown(route);
    setDrafts(none);
  }
  return {
    /** A rider who hasn't chosen anything yet finds the destination as it is. */
    begin: () =>
      setDrafts((latest) => {
        const { point, text } = latest.destination;
        return point || text ? latest : { ...latest, destination: current(job) };
      }),
    of: (mode: RouteMode) => ({
      draft: drafts[mode],
      onDraft: (changes: Partial<PlaceDraft>) =>
        setDrafts((latest) => ({ ...latest, [mode]: { ...latest[mode], ...changes } })),
    }),
  };
}

function current({ dropoff_lat: lat, dropoff_lng: lng, dropoff_address: address }: Job): PlaceDraft {
  const point = lat == null || lng == null ? null : { lat, lng, address: address || 'Destination' };
  return { point, text: address ?? '' };
}
