import { useEffect, useRef, useState } from 'react';
import type { Point } from '../core/records/trip';
import { currentFix, reversePlace } from './location';
import type { MapPoint } from './mapPoint';

const lookUpAfter = 600;
const samePlace = 0.000001;

type Place = MapPoint & { address?: string };

/**
 * The place under the map's pin and its name. A late address is dropped if the person has chosen or named a place since
 * it was asked for. A late position of the phone is dropped only if they have moved the map: where a new map opens,
 * nobody chose.
 */
export function usePlaceChoice(value: Point | null) {
  const [place, setPlace] = useState<Place | null>(value);
  const [center, setCenter] = useState<MapPoint | null>(value);
  const [name, setName] = useState(value?.address ?? '');
  const [task, setTask] = useState({ naming: false, locating: false });
  const [error, setError] = useState('');
  const names = useRef(0);
  const moves = useRef(0);
  const typed = useRef(false);

  const outdateName = () => {
    names.current += 1;
    setTask((before) => ({ ...before, naming: false }));
  };

  const choose = (chosen: MapPoint) => {
    outdateName();
    setPlace(chosen);
    typed.current = false;
    setName('');
  };

  useEffect(() => {
    if (!place || typed.current) return;
    const begun = names.current;
    const current = () => begun === names.current;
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
      names.current += 1;
      moves.current += 1;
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
      if (place) {
        moves.current += 1;
        setTask((before) => ({ ...before, locating: false }));
      }
      // A name that was typed before the map had opened is for the place where it opens.
      if (!place && typed.current) setPlace(pinned);
      else choose(pinned);
      // Forgotten, so that the map moves back even if the phone is found at exactly the same place again.
      setCenter(null);
    },

    /** The map has to be loaded anew: it then opens at the chosen place. */
    hold() {
      setCenter(place);
    },

    rename(text: string) {
      outdateName();
      typed.current = true;
      setName(text);
    },

    async locate() {
      const begun = moves.current;
      typed.current = false;
      setTask((before) => ({ ...before, locating: true }));
      setError('');
      const fix = await currentFix().catch(() => null);
      if (begun !== moves.current) return;
      setTask((before) => ({ ...before, locating: false }));
      if (!fix) return setError('Could not find your location. Move the map or try again.');
      setCenter(fix);
      // A name that was typed meanwhile is for this place.
      if (typed.current) setPlace(fix);
      else choose(fix);
    },
  };
}
