import { useState } from 'react';
import type { Point } from '../core/records/trip';
import { currentFix, findPlaces, NothingFound, reverseAddress } from './location';
import { lasting } from './mapPoint';
import { useSuggestions } from './useSuggestions';

const shortest = 3;

/** The typed text of an address field and what is found for it. */
export function useAddressSearch(value: Point | null, disabled: boolean) {
  const [text, setText] = useState(value?.address ?? '');
  const [known, setKnown] = useState(value);
  const [focused, setFocused] = useState(false);
  const search = useSuggestions({
    text: value || disabled || text.trim().length < shortest ? '' : text,
    paused: !focused,
    pause: 550,
    find: findPlaces,
    failure: (error) =>
      error instanceof NothingFound
        ? error.message
        : 'Suggestions are unavailable. You can pinpoint this place on the map.',
  });

  if (!samePlace(value, known)) {
    setKnown(value);
    if (value) {
      setText(value.address);
      search.setMessage('');
    }
  }

  return {
    text,
    message: search.message,
    searching: search.searching,
    suggestions: search.places,
    setFocused,
    advance: search.advance,

    type(typed: string) {
      search.advance();
      setText(typed);
    },

    /** Where the phone is, unless the user has gone on meanwhile. */
    async locate(): Promise<Point | null> {
      const still = search.advance();
      search.setSearching(true);
      const place = await here().catch(() => null);
      if (!still()) return null;
      search.setSearching(false);
      if (!place) search.setMessage('Could not find your pickup. Choose it on the map.');
      return place;
    },
  };
}

/** Hosts may hand over the same place as a new object at every drawing. */
export const samePlace = (one: Point | null, other: Point | null) =>
  one?.lat === other?.lat && one?.lng === other?.lng && one?.address === other?.address;

async function here(): Promise<Point> {
  const fix = await currentFix();
  return lasting({ ...fix, address: await reverseAddress(fix) });
}
