import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLineBack } from '../core/useLineBack';

type Search<Place> = {
  /** What is looked for, once nobody has typed for a moment; empty for nothing. */
  text: string;
  /** The field has lost the focus: what was found stays, and nothing more is looked for. */
  paused?: boolean;
  /** How long that moment is, in milliseconds. */
  pause: number;
  find: (text: string) => Promise<Place[]>;
  /** What a failure says to the user. */
  failure: (error: unknown) => string;
};

/** The places that fit what is typed. Whatever comes late belongs to an older turn. */
export function useSuggestions<Place>({ text, paused = false, pause, find, failure }: Search<Place>) {
  const [found, setFound] = useState<{ for: string; places: Place[] }>({ for: '', places: [] });
  const [searching, setSearching] = useState(false);
  const [message, setMessage] = useState('');
  const [attempt, setAttempt] = useState(0);
  const turn = useRef(0);
  const searched = paused ? '' : text;

  const look = useEffectEvent(async (current: () => boolean) => {
    if (!current()) return;
    setSearching(true);
    setMessage('');
    const outcome = await find(searched).then(
      (places) => ({ places, message: '' }),
      (error: unknown) => ({ places: [], message: failure(error) }),
    );
    if (!current()) return;
    setFound({ for: searched, places: outcome.places });
    setMessage(outcome.message);
    setSearching(false);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt looks for the same again
  useEffect(() => {
    if (!searched) return;
    let open = true;
    const begun = turn.current;
    const timer = setTimeout(() => void look(() => open && begun === turn.current), pause);
    return () => {
      open = false;
      clearTimeout(timer);
      if (begun === turn.current) setSearching(false);
    };
  }, [searched, attempt, pause]);

  useEffect(
    () => () => {
      turn.current += 1;
    },
    [],
  );

  const retry = () => setAttempt(attempt + 1);
  useLineBack(() => message && retry());

  return {
    places: text && found.for === text ? found.places : [],
    searching,
    message,
    retry,
    /** Begins another turn, which knows nothing yet; tells later whether it is still the latest. */
    advance() {
      const mine = ++turn.current;
      setSearching(false);
      setMessage('');
      setFound({ for: '', places: [] });
      return () => mine === turn.current;
    },
    setSearching,
    setMessage,
  };
}
