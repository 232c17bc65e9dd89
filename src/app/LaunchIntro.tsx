import { useEffect, useEffectEvent } from 'react';
import type { Role } from '../core/buildConfig';

export function LaunchIntro({ onDone }: { role: Role; onDone: () => void }) {
  const done = useEffectEvent(onDone);
  useEffect(() => done(), []);
  return null;
}
