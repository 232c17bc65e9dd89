import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** Nobody who sees a page change stops a finger sooner. */
const reaction = 500;

/**
 * Lies over everything for a moment whenever `what` changes: what has come or gone by itself leaves another button
 * under a finger that is on its way.
 */
export function Settling({ what }: { what: number | undefined }) {
  const [settled, setSettled] = useState(what);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(what), reaction);
    return () => clearTimeout(timer);
  }, [what]);
  // Android leaves out views that draw nothing, and with them what they keep from being touched.
  return settled === what ? null : <View collapsable={false} style={StyleSheet.absoluteFill} />;
}
