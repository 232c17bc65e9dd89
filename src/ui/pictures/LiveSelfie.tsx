import { useRef } from 'react';
import type { FrontCameraHandle } from '../../platform/files/camera';
import type { Picture } from '../../platform/files/picture';
import { onDemand } from '../onDemand';
import { LivePhoto } from './LivePhoto';

// The camera is heavy, and most people never open it again.
const FrontCamera = onDemand(async () => (await import('../../platform/files/camera')).FrontCamera);

type Props = {
  /** From 0 to 1. */
  quality: number;
  onTaken: (picture: Picture) => void;
  onClose: () => void;
  /** Why there is no picture. */
  onFail: (reason: string) => void;
};

export const selfieWords = {
  title: 'Take a live selfie',
  hint: 'Keep your face clearly visible in good light.',
  shutter: 'Take profile photo',
  unavailable: 'The front camera is unavailable. Close other camera apps and try again.',
  failed: 'The photo could not be captured. Please try again.',
};

/** The page on which people take a photo of themselves. */
export function LiveSelfie({ quality, ...page }: Props) {
  const camera = useRef<FrontCameraHandle>(null);
  return (
    <LivePhoto {...page} words={selfieWords} take={async () => camera.current?.take(quality)}>
      {(events) => <FrontCamera ref={camera} {...events} />}
    </LivePhoto>
  );
}
