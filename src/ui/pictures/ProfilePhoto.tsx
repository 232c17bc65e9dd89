import { type ReactNode, useState } from 'react';
import { Image } from 'react-native';
import { useStoredPhoto } from './useStoredPhoto';

type Props = { address: string | null; size: number; children: ReactNode };

/** A round photo; without one, or when it doesn't load, its children. A new key tries the address again. */
export function ProfilePhoto({ address, size, children }: Props) {
  const [failed, setFailed] = useState(false);
  const fail = () => setFailed(true);
  const uri = useStoredPhoto(address ?? '', fail);
  if (!uri || failed) return children;
  return (
    <Image
      aria-hidden
      source={{ uri }}
      fadeDuration={0}
      onError={fail}
      style={{ width: size, height: size, borderRadius: size / 2 }}
    />
  );
}
