import { useEffect, useRef, useState } from 'react';
import type { Point } from '../core/trip';
import { currentFix, findPlaces, reverseAddress } from './location';

const typingPause = 550;
const shortest = 3;

/** The typed text of an address field and what is found for it. Whatever comes late belongs to an older turn. */
export function useAddressSearch(value: Point | null, disabled: boolean) {
  const [text, setText] = useState(value?.address ?? '');
  const [known, setKnown] = useState(value);
  const [focused, setFocused] = useState(false);
  const [found, setFound] = useState<{ for: string; places: Point[] }>({ for: '', places: [] });
  const [busy, setBusy] = useState(false);
  const [message, setMessage] = useState('');
  const turn = useRef(0);

  if (!samePlace(value, known)) {
    setKnown(value);
    if (value) {
      setText(value.address);
      setMessage('');
    }
  }

  const wanted = value || disabled || text.trim().length < shortest ? '' : text;
  const searched = focused ? wanted : '';

  const advance = () => {
    turn.current += 1;
    setBusy(false);
    setMessage('');
    setFound({ for: '', places: [] });
  };

  useEffect(() => {
    if (!searched) return;
    let open = true;
    const begun = turn.current;
    const current = () => open && begun === turn.current;
    const timer = setTimeout(async () => {
      if (!current()) return;
      setBusy(true);
      setMessage('');
      const places = await findPlaces(searched).catch(() => null);
      if (!current()) return;
      setFound({ for: searched, places: places ?? [] });
      if (!places) setMessage('Suggestions are unavailable. You can pinpoint this place on the map.');
      setBusy(false);
    }, typingPause);
    return () => {
      open = false;
      clearTimeout(timer);
      if (begun === turn.current) setBusy(false);
    };
  }, [searched]);

  useEffect(
    () => () => {
      turn.current += 1;
    },
    [],
  );

  return {
    text,
    message,
    searching: busy,
    suggestions: wanted && found.for === wanted ? found.places : [],
    setFocused,
    advance,

    type(typed: string) {
      advance();
      setText(typed);
    },

    /** Where the phone is, unless the user has gone on meanwhile. */
    async locate(): Promise<Point | null> {
      advance();
      const begun = turn.current;
      setBusy(true);
      const place = await here().catch(() => null);
      if (begun !== turn.current) return null;
      setBusy(false);
      if (!place) setMessage('Could not find your pickup. Choose it on the map.');
      return place;
    },
  };
}

/** Hosts may hand over the same place as a new object at every drawing. */
const samePlace = (one: Point | null, other: Point | null) =>
  one?.lat === other?.lat && one?.lng === other?.lng && one?.address === other?.address;

async function here(): Promise<Point> {
  const fix = await currentFix();
  return { ...fix, address: await reverseAddress(fix) };
}
