import { type ReactNode, useState } from 'react';
import { Image } from 'react-native';

type Props = { address: string | null; size: number; children: ReactNode };

/** A round photo; without one, or when it doesn't load, its children. A new key tries the address again. */
export function ProfilePhoto({ address, size, children }: Props) {
  const [failed, setFailed] = useState(false);
  if (!address || failed) return children;
  return (
    <Image
      aria-hidden
      source={{ uri: address }}
      fadeDuration={0}
      onError={() => setFailed(true)}
      style={{ width: size, height: size, borderRadius: size / 2 }}
    />
  );
}
