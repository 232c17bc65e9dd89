import { useEffect, useState } from 'react';
import { placesStore, type SavedPlace } from './placesStore';

type Read = { of: string; data: SavedPlace[]; error: string };
const unread: Read = { of: '', data: [], error: '' };

/** The user's places, read again after every change. */
export function useSavedPlaces(userId: string) {
  const [turn, setTurn] = useState(0);
  const [last, setLast] = useState(unread);
  const of = `${userId} ${turn}`;

  useEffect(() => {
    let newest = 0;
    const load = async () => {
      newest += 1;
      const mine = newest;
      const data = await placesStore.list(userId).catch(() => null);
      if (mine !== newest) return;
      setLast((before) => {
        if (data) return { of, data, error: '' };
        const kept = before.of === of ? before.data : [];
        return { of, data: kept, error: 'Saved places could not be loaded.' };
      });
    };
    void load();
    const stop = placesStore.subscribe(userId, load);
    return () => {
      newest += 1;
      stop();
    };
  }, [userId, of]);

  const { data, error } = last.of === of ? last : unread;
  return { data, error, refresh: () => setTurn((before) => before + 1) };
}
