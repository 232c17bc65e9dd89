import { useEffect, useRef, useState } from 'react';
import type { Point } from '../core/trip';
import { currentFix, reversePlace } from './location';
import type { MapPoint } from './mapPoint';

const lookUpAfter = 600;
const samePlace = 0.000001;

type Place = MapPoint & { address?: string };

/**
 * The place under the map's pin and its name. Every choice by hand starts a new generation; a position or an address
 * that was asked for under an older one comes too late and is dropped.
 */
export function usePlaceChoice(value: Point | null) {
  const [place, setPlace] = useState<Place | null>(value);
  const [center, setCenter] = useState<MapPoint | null>(value);
  const [name, setName] = useState(value?.address ?? '');
  const [task, setTask] = useState({ naming: false, locating: false });
  const [error, setError] = useState('');
  const generation = useRef(0);

  const advance = () => {
    generation.current += 1;
    setTask({ naming: false, locating: false });
  };

  const choose = (chosen: MapPoint) => {
    advance();
    setPlace(chosen);
    setName('');
  };

  useEffect(() => {
    if (!place) return;
    const begun = generation.current;
    const current = () => begun === generation.current;
    const timer = setTimeout(async () => {
      if (!current()) return;
      setTask((before) => ({ ...before, naming: true }));
      const line = await reversePlace(place).catch(() => null);
      if (!current()) return;
      if (line) setName(line);
      setTask((before) => ({ ...before, naming: false }));
    }, lookUpAfter);
    return () => clearTimeout(timer);
  }, [place]);

  useEffect(
    () => () => {
      generation.current += 1;
    },
    [],
  );

  return {
    place,
    center,
    name,
    error,
    busy: task.naming || task.locating,

    /** The map has come to rest with its pin here. */
    pin(pinned: MapPoint) {
      const away = place && Math.max(Math.abs(place.lat - pinned.lat), Math.abs(place.lng - pinned.lng));
      if (away !== null && away < samePlace) return;
      choose(pinned);
      // The map has left it, and goes back there when the phone is found at the very same place again.
      setCenter(null);
    },

    /** A map that starts anew starts here. */
    hold() {
      setCenter(place);
    },

    rename(text: string) {
      advance();
      setName(text);
    },

    async locate() {
      const begun = generation.current;
      setTask((before) => ({ ...before, locating: true }));
      setError('');
      const fix = await currentFix().catch(() => null);
      if (begun !== generation.current) return;
      if (fix) {
        choose(fix);
        setCenter(fix);
      } else {
        setError('Could not find your location. Move the map or try again.');
        setTask((before) => ({ ...before, locating: false }));
      }
    },
  };
}
