import { useEffect, useEffectEvent } from 'react';
import type { Role } from '../core/buildConfig';

type Props = { role: Role; onDone: () => void };

/** The app starts without an intro: it is over as soon as it is shown. */
export function LaunchIntro({ onDone }: Props) {
  const done = useEffectEvent(onDone);
  useEffect(() => done(), []);
  return null;
}

export const BrandLogo = (_: { role: Role }) => null;
